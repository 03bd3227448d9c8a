// What the item icon shows of each kind of thing, and what that thing's tips are made of.
#include "game/ui/tips_module.h"
#include "tests/gameui/game_ui_fixture.h"
#include "util/localization/quality_color.h"

namespace {

using BaseIconDataUtils::CreateIconData;
using BaseIconDataUtils::CreateItemIconData;
using testing::ElementsAre;

// Feeds one BaseIcon with data made from the sample rows and checks the texts, sprites and marks
// it then shows. The same icon is often fed twice in a test, so that whatever the first data
// switched on must be switched off by the second. The later tests leave the icon aside and ask the
// data for its tip parameter, whose contents depend on the type of the item and on the tables
// linked to it.
class ItemIconTest : public GameUiTest {
 protected:
  BaseIcon& icon = Make<BaseIcon>();
};

TEST_F(ItemIconTest, AnItemShowsItsRowAndAResourceTakesItsMarksAway) {
  // With both flags true the count and the name appear; the hero chip below passes false as the
  // last one and shows its count without a name.
  icon.FeedData(CreateItemIconData(Rows::Hammer, 1'234'567, true, true));
  EXPECT_THAT(TextsIn(icon), ElementsAre("x 1,234,567", "<color=#29BE19FF>Hammer</color>"));
  // Frame, chip and scale are columns of the hammer's row, and the green of the name belongs to
  // its quality 2.
  EXPECT_EQ(SpriteOf(*icon._image), "sp_item_frame_2");
  EXPECT_EQ(SpriteOf(Shown<engine::Image>("p_item_chip")), "sp_icon_time");
  EXPECT_FLOAT_EQ(icon._imageCenter->Place().LocalScale().x, 0.5f);

  const auto wood = CreateIconData(Rows::Wood, false);
  // Three ways to show a count are switched on together, and the custom text wins.
  wood->UseHave = wood->IsShowCount = wood->IsShowCustomCount = true;
  wood->CustomCount = "some";
  icon.FeedData(wood);
  EXPECT_THAT(TextsIn(icon), ElementsAre("some"));
  // The wood row has no quality, hence frame 0. The chip left over from the hammer has to be gone
  // too.
  EXPECT_EQ(SpriteOf(*icon._image), "sp_item_frame_0_empty");
  EXPECT_FALSE(IsShown("p_item_chip") || IsShown("p_item_chip_left"));
}

TEST_F(ItemIconTest, AHeroShowsItsLevelAndAChipItsCount) {
  icon.FeedData(CreateItemIconData(Rows::Hero, 5, true, false));
  // The 3 is the level in the hero's own row, found through "mira_3". The count of 5 that was
  // passed in is not shown.
  EXPECT_THAT(TextsIn(icon), ElementsAre("Lv. 3"));
  EXPECT_TRUE(IsShown("p_item_corner_mark_left"));
  EXPECT_FALSE(IsShown("p_item_chip_left"));
  icon.FeedData(CreateItemIconData(Rows::HeroChip, 5, true, false));
  EXPECT_THAT(TextsIn(icon), ElementsAre("x 5"));
  EXPECT_FALSE(IsShown("p_item_corner_mark_left"));
}

TEST_F(ItemIconTest, NamesTooPaleForPaperAreDrawnDarker) {
  icon.FeedData(CreateItemIconData(Rows::Hammer, 1, false, true));
  // The color is read from the first vertex of the finished mesh, after a frame to rebuild it,
  // because the color tag in the text says nothing about what is finally drawn.
  const auto brightnessOf = [this](int32_t quality) {
    icon._itemName->SetText(Utils::GetQualityColoredText(quality, "Axe"));
    Frame();
    return engine::Color(icon._itemName->Mesh().Vertices()[0].color).Grayscale();
  };
  for (const int32_t quality : {1, 2, 3, 4, 5}) {
    EXPECT_LT(brightnessOf(quality), 0.42f) << quality;
  }
}

TEST_F(ItemIconTest, WhatIsLockedLooksSo) {
  // "collect" is the type of the relic, so closing the function of that name is what locks the
  // item. The row is written before the icon data is made.
  tables.Write("function_open", R"([{"InternalId": 1, "Id": "collect", "IsOpen": false}])");
  const auto relic = CreateIconData(Rows::Relic, true);
  relic->CanLock = true;
  icon.FeedData(relic);
  EXPECT_TRUE(IsShown("p_item_lock"));
  EXPECT_NE(icon._imageCenter->GetMaterial(), nullptr);
  // The clone is not shown as locked, and feeding it must also take the material off the picture
  // again.
  icon.FeedData(relic->Clone());
  EXPECT_FALSE(IsShown("p_item_lock"));
  EXPECT_EQ(icon._imageCenter->GetMaterial(), nullptr);

  const auto drawing = std::make_shared<BaseIcon::DrawingIconData>();
  drawing->ItemId = Rows::Drawing;
  drawing->IsLocked = drawing->IsShowName = true;
  icon.FeedData(drawing);
  EXPECT_TRUE(IsShown("p_item_mask"));
  // The lock text has no entry among the sample texts, so its key is shown. The name "Sketch"
  // comes from the description, as the drawing's row has no name.
  EXPECT_THAT(TextsIn(icon), ElementsAre("<color=#FF0000FF>id_not_activated</color>", "Sketch"));
}

TEST_F(ItemIconTest, ADungeonRewardIsWhateverTableKnowsIt) {
  using Type = BaseIcon::BeastDungeonItemIconData::Type;
  // Each reward carries "own" as its text. An item or a resource replaces it with its description,
  // while the torch and the unknown id 5 keep it.
  const std::tuple<int32_t, Type, const char*, bool> cases[] = {
      {Rows::Torch, Type::DungeonItem, "own", false},
      {Rows::Study, Type::Item, "Wise", true},
      {Rows::Wood, Type::Resource, "Burns", false},
      {5, Type::None, "own", false}};
  for (const auto& [id, type, description, hasPotential] : cases) {
    const auto reward = std::make_shared<BaseIcon::BeastDungeonItemIconData>();
    reward->ItemId = id;
    reward->UseTips = "own";
    icon.FeedData(reward);
    // By now FeedData has settled the type by looking the id up; the test never sets it.
    EXPECT_EQ(reward->RealType, type) << id;
    EXPECT_EQ(reward->GetTipParameter()->itemDiscription, description) << id;
    EXPECT_EQ(IsShown("p_item_potential"), hasPotential) << id;
    // Compares two truths: the name is "Torch" for the dungeon item and must be something else for
    // the other three.
    EXPECT_EQ(reward->GetName() == "Torch", type == Type::DungeonItem) << id;
  }
}

TEST_F(ItemIconTest, MissingRowsAndForeignDataAreReported) {
  // There is no row 7 in the item list. The caller gets null and a log entry, so the result has to
  // be checked before use.
  EXPECT_EQ(CreateItemIconData(7, 1, true, true), nullptr);
  EXPECT_TRUE(HasLogged("ItemlistConfig NOT FOUND id:7"));
  // This item does have a row, but its "nobody" leads to no hero, which is reported in the same
  // way.
  EXPECT_EQ(CreateItemIconData(Rows::LostHero, 1, true, true), nullptr);
  EXPECT_TRUE(HasLogged("HeroMainConfig NOT FOUND:nobody"));
  EXPECT_EQ(BaseIcon::HeroIconData(Rows::LostHero).GetTipsData().size(), 1u);  // only the head
  icon.FeedData("a text");
  EXPECT_TRUE(HasLogged("item icon data is null"));
}

TEST_F(ItemIconTest, TheTypeOfAnItemDecidesWhatItsTipsHold) {
  // The defaults stand for tips without that part, so a case names just what its item adds. An id
  // of 0 in becomes means that no item is shown on the right.
  struct Case {
    int32_t item;
    const char* description;
    size_t benefits = 0;
    size_t levels = 0;
    int32_t becomes = 0;
    bool isChest = false;
  };
  // The links decide the numbers. The shred composes the plan, the plan forges the sword, and the
  // sword has two benefits, so all three show 2. Badge and gem have two levels each, counted in
  // the top list instead.
  const Case cases[] = {
      {Rows::Hammer, "Builds"},
      {Rows::Chest, "Shut", 0, 0, 0, true},
      {Rows::Choice, "Choose", 0, 0, 0, true},
      {Rows::Sword, "", 2},
      {Rows::SwordPlan, "", 2, 0, Rows::Sword},
      {Rows::PlanShred, "Torn", 2, 0, Rows::SwordPlan},
      {Rows::ChoiceShred, "Bit", 0, 0, Rows::Choice, true},
      {Rows::Badge, "Shiny", 0, 2},
      {Rows::Gem, "Red", 0, 2},
      {Rows::Study, "Wise", 0, 1},
      {Rows::Saddle, "", 1},
      {Rows::Hero, "", 1},
      {Rows::HeroChip, "A token"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.item);
    const auto tips = CreateIconData(each.item, true)->GetTipParameter();
    ASSERT_NE(tips, nullptr);
    EXPECT_EQ(tips->itemDiscription, each.description);
    EXPECT_EQ(tips->benefitList.size(), each.benefits);
    EXPECT_EQ(tips->benefitTopList.size(), each.levels);
    EXPECT_EQ(tips->itemRight ? tips->itemRight->ItemId : 0, each.becomes);
    EXPECT_EQ(tips->isChest, each.isChest);
  }
  // The ghost's type "abnormal" yields no tips at all, so callers must expect null.
  EXPECT_EQ(CreateIconData(Rows::Ghost, true)->GetTipParameter(), nullptr);
}

TEST_F(ItemIconTest, EquipmentAboveThePlayersLevelSaysSoInRed) {
  // Makes new data at each call, so that the level just received is taken into account.
  const auto requirement = [] {
    return CreateIconData(Rows::Sword, true)->GetTipParameter()->equipmentRequirement;
  };
  Receive(R"("user_info": [{"uid": 7, "level": 9}])");
  EXPECT_EQ(requirement(), "<color=#FF0000FF>needs level 10</color>");
  // The sword asks for level 10, and exactly 10 is enough: 9 is red, 10 is plain.
  Receive(R"("user_info": [{"uid": 7, "level": 10}])");
  EXPECT_EQ(requirement(), "needs level 10");
}

}  // namespace
