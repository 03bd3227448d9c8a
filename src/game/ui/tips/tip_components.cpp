// What the pieces of hero tips show.
#include "game/ui/tips/tip_components.h"

#include "data/config/config_refer.h"
#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(TipComponent_Text);
REGISTER_PART(TipComponent_Texts);
REGISTER_PART(TipComponent_Benefits);
REGISTER_PART(TipComponent_HeroIcon);

void TipComponent_Text::Describe(WindowDescription<Self>& part) {
  part.Plain().Prefab(Prefab);
  part.Bind(FIELD(_textDesc), "p_text_desc");
}

void TipComponent_Text::OnFeedData(const DataObject& data) {
  _textDesc->SetText(Required<Data>(data).text);
}

void TipComponent_Texts::Describe(WindowDescription<Self>& part) {
  part.Plain().Prefab(Prefab);
  part.Child("p_title");
  part.Bind(FIELD(_textTitle), "p_text_title").In("p_title");
  part.Bind(FIELD(_root), "p_texts");
  part.Bind(FIELD(_template), "p_text_template").In("p_texts").Hidden();
}

void TipComponent_Texts::OnFeedData(const DataObject& data) {
  const Data& record = Required<Data>(data);
  _template->SetActive(false);
  _textTitle->Place().Parent()->Object().SetActive(!record.title.empty());
  _textTitle->SetText(record.title);
  for (const std::string& text : record.texts) {
    engine::Transform& row = BrimGUIUtils::GetFirstInvisiableChildOrCreated(*_root, *_template);
    if (auto* shown = row.Get<engine::Text>()) {
      shown->SetText(record.needLocale ? Utils::I18N(text) : text);
      row.Object().SetActive(true);
    }
  }
}

void TipComponent_Benefits::Describe(WindowDescription<Self>& part) {
  part.Plain().Prefab(Prefab);
  part.Bind(FIELD(_textTitle), "p_text_title");
  part.Bind(FIELD(_benefitListComponent), "p_benefits");
}

void TipComponent_Benefits::OnFeedData(const DataObject& data) {
  const Data& record = Required<Data>(data);
  _textTitle->SetText(record.title);
  _benefitListComponent->FeedData(&record.benefits);
}

void TipComponent_HeroIcon::Describe(WindowDescription<Self>& part) {
  part.Plain().Prefab(Prefab);
  part.Bind(FIELD(_avatarRoot), "p_avatar");
  part.Bind(FIELD(_textHeroName), "p_text_hero_name");
  part.Bind(FIELD(_textPositionParliament), "p_text_council").Label("id_council_position");
  part.Bind(FIELD(_iconPositionParliament), "p_icon_council");
  part.Bind(FIELD(_valuePositionParliament), "p_value_council");
  part.Bind(FIELD(_textPositionMine), "p_text_mine").Label("id_mine_position");
  part.Bind(FIELD(_iconPositionMine), "p_icon_mine");
  part.Bind(FIELD(_valuePositionMine), "p_value_mine");
}

void TipComponent_HeroIcon::OnFeedData(const DataObject& data) {
  const int32_t itemId = Required<Data>(data).itemId;
  UIComponentHelper::CreateOnce(_baseIcon, *_avatarRoot);
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  if (!item) {
    NLogger::Error("ItemlistConfig invalid id:{0}", itemId);
    return;
  }
  const auto icon = std::make_shared<BaseIcon::HeroIconData>(itemId);
  icon->IsShowCount = icon->IsShowCustomCount = true;
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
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
  if (_baseIcon) {
    _baseIcon->FeedData(icon);
  }
}

void TipComponent_HeroIcon::UpdateHeroInfo(const HeroConfigCell* heroCell) {
  if (!heroCell) {
    NLogger::Error("HeroConfigCell is null");
    return;
  }
  _textHeroName->SetText(heroCell->LocColorName());
  if (const auto* council = heroCell->ParliamentType2Cell()) {
    _valuePositionParliament->SetText(council->LocName());
    ShowSprite(_iconPositionParliament, council->ImageChip);
  }
  if (const auto* mine = heroCell->MineType2Cell()) {
    _valuePositionMine->SetText(mine->LocName());
    ShowSprite(_iconPositionMine, mine->Image);
  }
}
