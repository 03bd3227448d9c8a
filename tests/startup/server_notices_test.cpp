// What the server tells in place of an answer: the player reads it, and always gets on from there.
#include "engine/log.h"
#include "net/errors/service_logic_exception_handler.h"
#include "support/game_fixture.h"

namespace {

// A notice and the way out of it. The answer holds the members of a JSON object without its
// braces, because Refuse puts them into a larger one. An empty text means that the player is to
// see the window itself and no particular words.
struct Notice {
  const char* name;
  const char* request;  // that isn't answered
  const char* answer;
  const char* window;
  const char* way;  // out of the window
  const char* text = "";
};

class ServerNoticeTest : public GameTest, public testing::WithParamInterface<Notice> {
 protected:
  void Refuse(const char* request) {
    // Doubled braces come out as single ones. The first row gives [{"kind": "answer", "match":
    // "Call:Manifest", "ok": 7, "msg": "no address"}].
    server.Faults(Format(R"([{{"kind": "answer", "match": "{0}", {1}}}])", request, GetParam().answer));
  }
};

TEST_P(ServerNoticeTest, ComesAgainUntilTheStartGetsThrough) {
  const auto& [name, request, answer, window, way, text] = GetParam();
  Refuse(request);
  StartGame();
  // Twice the server still refuses after the button, so the window has to come back; a player who
  // leaves it mustn't end up on a screen without a way on.
  for (int time = 0; time < 3; ++time) {
    ASSERT_TRUE(RunUntilOpen(window));
    player.Sees(*text ? text : window);
    EXPECT_FALSE(IsOpen(RepairDialog)) << "no file is to blame";
    // The fault goes away before the last press, since that press sets off the next try.
    if (time == 2) {
      server.Faults("[]");
    }
    Press(window, way);
  }
  EXPECT_TRUE(LeavesAndArrives());
}

constexpr const char* Box = UINameConstant::MessageBoxOneTopmostMediator;
constexpr const char* Update = R"("ok": 7, "msg": "no address")";
constexpr const char* Restart = R"("ok": 3, "code": 4000010)";
// Some rows differ from their neighbour just in the button: closing a window has to lead on as
// surely as confirming it.
const Notice Notices[] = {
    {"Update", "Call:Manifest", Update, Box, "p_btn_confirm"},
    {"ClosedUpdate", "Call:Manifest", Update, Box, "p_btn_close"},
    {"ClosedRestart", "Call:Init", Restart, Box, "p_btn_close"},
    {"OverdueMaintenance", "Call:Manifest", R"("ok": 2, "msg": "1000")", Box, "p_btn_confirm",
     "[The server is still under maintenance*]"},
    {"ClosedBan", "Call:Init", R"("ok": 5, "reason": 5, "end_time": -1)",
     UINameConstant::AbnormalLoginMediator, "p_comp_btn_close"},
};
INSTANTIATE_TEST_SUITE_P(Start, ServerNoticeTest, testing::ValuesIn(Notices),
                         [](const auto& info) { return std::string(info.param.name); });

// Two windows compete here. The notice is open when the exception is logged, and after it has been
// confirmed the player must still find the dialog that restarts the game.
TEST_F(GameTest, ACrashBehindANoticeLeadsToARestart) {
  ASSERT_TRUE(StartAndArrive());
  // Handed straight to the handler, so the notice appears in the middle of the game without a
  // request that the server refuses.
  ServiceLogicExceptionHandler::Instance().HandleException({.ok = 7, .msg = "no address"});
  ASSERT_TRUE(RunUntilOpen(Box));
  engine::LogException(std::runtime_error("broken"), "");
  // Gives the game time to react to the exception while the notice is still in front.
  Pass(0.5f);
  Press(Box, "p_btn_confirm");
  EXPECT_FALSE(IsOpen(Box));
  AgreeToRestart();
  EXPECT_TRUE(LeavesAndArrives());
}

}  // namespace
