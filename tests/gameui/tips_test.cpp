// Icons open tips, which go with whatever was touched.
#include <gtest/gtest.h>

#include "data/config/items.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/base_icon.h"
#include "game/ui/ui_component_helper.h"
#include "tests/support/tables_folder.h"
#include "tests/ui/window_fixture.h"

namespace {

class TipsTest : public WindowTest {
 protected:
  TipsTest() : slot(engine::SceneObject::CreateRect("slot", Manager().GetRootForType(UIMediatorType::Hud))) {
    slot.SetLayer(engine::SceneObject::LayerUI);
    tables.WriteAllEmpty();
    tables.Write("itemlist",
                 R"([{"InternalId": 200001, "Id": "hammer", "Type": "speedup", "Quality": 2, "Name": "Hammer",
                                  "Description": "Builds faster", "Image": "a", "ImageCentral": "b"},
                                 {"InternalId": 200002, "Id": "ghost", "Type": "abnormal", "Name": "Ghost"}])");
    WindowCatalogue::RegisterMissing();
    icon = UIComponentHelper::CreateChildren<BaseIcon>("child_item_standard_s", slot.Place());
  }

  TablesFolder tables;
  engine::SceneObject& slot;
  BaseIcon* icon = nullptr;
};

TEST_F(TipsTest, ATouchedIconTellsWhatItIs) {
  icon->FeedData(BaseIconDataUtils::CreateItemIconData(200001, 1234, true, true));
  EXPECT_NE(icon->_itemName->GetText().find("Hammer"), std::string::npos);
  Frame();
  Tap(*icon->_image);
  ASSERT_TRUE(Manager().IsOpened("TipsMediator"));
  slot.SetActive(false);
  Frame(2);
  EXPECT_FALSE(Manager().IsOpened("TipsMediator"));
}

TEST_F(TipsTest, AClickActionLeavesTheTipsToALongPress) {
  int clicks = 0;
  BaseIconDataUtils::CreateItemIconData(200001, 1, true, false)->SetIcon(*icon, [&clicks] { ++clicks; });
  Frame();
  Tap(*icon->_image);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(Manager().IsOpened("TipsMediator"));
}

TEST_F(TipsTest, SomeThingsHaveNoTipsAndSomeIdsNoThing) {
  EXPECT_EQ(BaseIconDataUtils::CreateItemIconData(7, 1, true, true), nullptr);
  icon->FeedData(BaseIconDataUtils::CreateItemIconData(200002, 1, true, true));
  Frame();
  Tap(*icon->_image);
  EXPECT_FALSE(Manager().IsOpened("TipsMediator"));
}

}  // namespace
