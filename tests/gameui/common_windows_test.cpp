// The windows that list a history and the conditions of a limit.
#include "game/ui/windows/common_lock_window.h"
#include "game/ui/windows/common_log_window.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using CommonWindowsTest = GameUiTest;

// One object plays all the parts the log window asks for: the data of a line with either kind of
// icon, and the delegate that tells the style. A test can so pass it twice and change nothing but
// the style.
struct Line : ICommonIconLogItemCellData, ICommonBaseIconLogItemCellData, ICommonLogDelegate {
  explicit Line(CommonLogItemStyle style) : style(style) {}
  CommonLogItemStyle GetStyle() const override { return style; }
  std::string GetDisplayTitle() const override { return "noon"; }
  std::string GetDisplayContent() const override { return "a gift"; }
  std::string GetIcon() const override { return "sp_icon_gift"; }
  std::shared_ptr<BaseIcon::BaseIconData> GetData() const override {
    return BaseIconDataUtils::CreateItemIconData(Rows::Hammer, 3, true, false);
  }

  CommonLogItemStyle style;
};

TEST_F(CommonWindowsTest, EachLineOfALogShowsInItsOwnStyle) {
  for (const auto style :
       {CommonLogItemStyle::Text, CommonLogItemStyle::SimpleIcon, CommonLogItemStyle::BaseIcon}) {
    const auto line = std::make_shared<Line>(style);
    // The style given to the window is Text in each round, yet the line must follow its own. The
    // texts are checked as a superset, since an icon may add its quantity to them.
    CommonLogUIMediator::Show(std::vector{line}, line, CommonLogItemStyle::Text);
    Frame(2);
    EXPECT_THAT(TextsIn(Shown("p_table_log")), testing::IsSupersetOf({"noon", "a gift"}));
    EXPECT_EQ(IsShown("p_icon_simple"), style == CommonLogItemStyle::SimpleIcon);
    EXPECT_EQ(IsShown("p_item_quantity"), style == CommonLogItemStyle::BaseIcon);
    // Objects are looked up by name, so the window of this round has to go before the next one is
    // searched.
    Manager().CloseAll();
  }
  CommonLogUIMediator::Show(std::vector<std::shared_ptr<Line>>(),
                            std::make_shared<Line>(CommonLogItemStyle::None), CommonLogItemStyle::Text);
  Frame(60);  // an answer could still fill it
  EXPECT_THAT(TextsIn(Shown("p_table_log")), ElementsAre("id_no_records"));
}

TEST_F(CommonWindowsTest, ConditionsThatAreNotMetLeadOn) {
  // The window is opened by the Id "tries", while the conditions refer to the InternalId 1. Rows
  // 11 to 13 belong to it; row 14 is in group 2 and must not be listed.
  tables.Write("benefit_up_group",
               R"([{"InternalId": 1, "Id": "tries", "Title": "MORE"}, {"InternalId": 2, "Id": "b"}])");
  tables.Write("benefit_up", R"([
    {"InternalId": 11, "Id": "a", "FunctionGroup": 1, "Type": "vip", "Param": "5", "Description": "needs_vip"},
    {"InternalId": 12, "Id": "b", "FunctionGroup": 1, "Type": "month_card", "Description": "card"},
    {"InternalId": 13, "Id": "c", "FunctionGroup": 1, "Type": "luck", "Description": "free"},
    {"InternalId": 14, "Id": "d", "FunctionGroup": 2, "Type": "vip", "Description": "elsewhere"}])");
  Open<CommonLockUIMediator>({.FunctionGroup = "tries"});
  EXPECT_EQ(TextOf("p_text_title"), "MORE");
  // The player has VIP level 0 and needs 5, so that condition leads on, as does the missing card.
  // The type "luck" counts as met and gets no button.
  EXPECT_THAT(TextsIn(Shown("p_mount")),
              ElementsAre("0 to 5", "id_uppercase_goto", "card", "id_uppercase_goto", "free", "id_unlocked"));
  // Two buttons bear this name, and the press takes the first, that of the VIP condition.
  Press("p_btn_goto");
  EXPECT_FALSE(Manager().IsOpened("CommonLockUIMediator"));
  // It is enough that the VIP window was asked for: it is either open or named among the logged
  // problems.
  EXPECT_TRUE(Manager().IsOpened("VipUIMediator") || HasLogged("VipUIMediator"));
}

}  // namespace
