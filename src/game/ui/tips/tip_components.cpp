// What the pieces of hero tips show.
#include "game/ui/tips/tip_components.h"

#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "game/base/item_constant.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/kit.h"
#include "util/ui/brim_gui_utils.h"

// Fills the pieces of a tip from their records: a line of text, a titled list of texts, a list of
// benefits, and the head of a hero. Describe lays out a piece and binds its fields, and OnFeed
// then writes the record into them, so the fields have to be bound before a record comes. The hero
// piece also reads the config tables, as its record holds just an item id.
REGISTER_PART(TipComponent_Text);
REGISTER_PART(TipComponent_Texts);
REGISTER_PART(TipComponent_Benefits);
REGISTER_PART(TipComponent_HeroIcon);

void TipComponent_Text::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Light();
  part.Paragraph(BIND(_textDesc, "p_text_desc")).Small().Lines(1);
}

void TipComponent_Text::OnFeed(const TipTextData& record) {
  _textDesc->SetText(record.text);
}

void TipComponent_Texts::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Light();
  part.Heading(BIND(_textTitle, "p_text_title")).Centered();
  // The template line is hidden and serves as the pattern for the rows that OnFeed shows.
  part.Column(BIND(_root, "p_texts"))
      .Paragraph(BIND(_template, "p_text_template"))
      .Small()
      .Lines(1)
      .Hidden();
}

// Rows are only added here, which suits TipsBuilder, as it creates an object for each record.
void TipComponent_Texts::OnFeed(const TipTextsData& record) {
  // Without a title the heading is hidden, not merely left blank.
  SetVisible(_textTitle, !record.title.empty());
  _textTitle->SetText(record.title);
  for (const std::string& text : record.texts) {
    engine::Transform& row = BrimGUIUtils::GetFirstInvisiableChildOrCreated(*_root, *_template);
    if (auto* shown = row.Get<engine::Text>()) {
      // With needLocale the text is a key to be looked up; otherwise it is shown as it stands. The
      // title is not looked up in either case.
      shown->SetText(record.needLocale ? Utils::I18N(text) : text);
      // Must come before the next turn of the loop, which asks for an invisible child again and
      // could otherwise be given this same row.
      row.Object().SetActive(true);
    }
  }
}

void TipComponent_Benefits::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Light();
  part.Heading(BIND(_textTitle, "p_text_title")).Centered();
  part.Part(BIND(_benefitListComponent, "p_benefits"));
}

void TipComponent_Benefits::OnFeed(const TipBenefitsData& record) {
  _textTitle->SetText(record.title);
  // Passes a pointer into the record, not a copy of the list.
  _benefitListComponent->FeedData(&record.benefits);
}

void TipComponent_HeroIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Light();
  Pane head = part.Row();
  head.Part(BIND(_baseIcon, "p_avatar")).Size(100, 100);
  Pane about = head.Column().Small();
  about.Heading(BIND(_textHeroName, "p_text_hero_name"));
  Pane council = about.Row();
  council.Text("id_council_position");
  council.Image(BIND(_iconPositionParliament, "p_icon_council")).Size(28, 28);
  council.Text(BIND(_valuePositionParliament, "p_value_council"));
  Pane mine = about.Row();
  mine.Text("id_mine_position");
  mine.Image(BIND(_iconPositionMine, "p_icon_mine")).Size(28, 28);
  mine.Text(BIND(_valuePositionMine, "p_value_mine"));
}

// An unknown item is logged and leaves the whole piece as it was, icon included. An item that is
// neither a hero nor a hero chip still gets its icon, but no name or positions.
void TipComponent_HeroIcon::OnFeed(const TipHeroIconData& record) {
  const int32_t itemId = record.itemId;
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  if (!item) {
    NLogger::Error("ItemlistConfig invalid id:{0}", itemId);
    return;
  }
  const auto icon = std::make_shared<BaseIcon::HeroIconData>(itemId);
  icon->IsShowCount = icon->IsShowCustomCount = true;
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  // Para1 means different things by type: for a chip it is the id of the hero itself, for a hero
  // item the id of a HeroMainConfig row, whose group leads to the hero.
  if (item->Type == ItemType::HERO_CHIP) {
    icon->IsShowCount = false;
    UpdateHeroInfo(ConfigRefer::HeroConfig().Find(item->Para1));
  } else if (item->Type == ItemType::HERO) {
    if (const auto* level = ConfigRefer::HeroMainConfig().Find(item->Para1)) {
      UpdateHeroInfo(level->Group2Cell());
    } else {
      NLogger::Error("HeroMainConfig NOT FOUND:{0}", item->Para1);
    }
  }
  // Comes last, because the chip branch above still changes the icon record.
  _baseIcon->FeedData(icon);
}

// Takes null for a hero that was not found, so callers can pass the result of a lookup directly.
void TipComponent_HeroIcon::UpdateHeroInfo(const HeroConfigCell* heroCell) {
  if (!heroCell) {
    NLogger::Error("HeroConfigCell is null");
    return;
  }
  _textHeroName->SetText(heroCell->LocColorName());
  // Council and mine are looked up separately; a hero without one of them leaves that text and
  // picture untouched.
  if (const auto* council = heroCell->ParliamentType2Cell()) {
    _valuePositionParliament->SetText(council->LocName());
    ShowSprite(_iconPositionParliament, council->ImageChip);
  }
  if (const auto* mine = heroCell->MineType2Cell()) {
    _valuePositionMine->SetText(mine->LocName());
    ShowSprite(_iconPositionMine, mine->Image);
  }
}
