// ServerTest: one player in a world of his own, with the sample content and a clock that stands still.
//
//   Do(op::CityTrainTroop{.i_troop = recruit, .count = 100, .i_slot = SlotOf("barracks")});
//   EXPECT_TRUE(IsRefused(op::CityCollectTroop{SlotOf("barracks")}, "There is nothing to collect."));
//   Skip(Hour);
#pragma once

#include <gmock/gmock.h>

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "server/rules/operation.h"

namespace server {

class World;

class ServerTest : public testing::Test {
 protected:
  explicit ServerTest(Account account = Account::Young);
  /// Fails the test if the server has met a problem, such as an exception.
  ~ServerTest() override;

  /// Who acts and whose rows are read. Set it to be somebody else.
  int64_t uid = 0;
  int64_t AddPlayer(Account account = Account::Young);
  /// His client is connected from now on.
  void ComeOnline(int64_t player);
  void GoOffline(int64_t player);

  /// Gives the payload. A refusal ends the test.
  template <class Arguments>
  Json Do(const Arguments& arguments) {
    return Do(Arguments::StructLayout().name, ToJson(arguments));
  }
  Json Do(std::string_view operation, const Json& arguments);
  template <class Arguments>
  Json DoAs(int64_t player, const Arguments& arguments) {
    const int64_t self = std::exchange(uid, player);
    Json payload = Do(arguments);
    uid = self;
    return payload;
  }
  Outcome Try(std::string_view operation, const Json& arguments);

  template <class Arguments>
  testing::AssertionResult IsRefused(const Arguments& arguments, Refusal expected) {
    return IsRefused(Arguments::StructLayout().name, ToJson(arguments), expected);
  }
  testing::AssertionResult IsRefused(std::string_view operation, const Json& arguments, Refusal expected);

  /// Works on the world directly, to prepare a case or to ask a feature.
  void With(const std::function<void(Call&)>& work);
  template <class Question>
  auto Ask(Question question) {
    std::optional<std::decay_t<decltype(question(std::declval<Call&>()))>> answer;
    With([&](Call& call) { answer = question(call); });
    return *answer;
  }

  // Copies of rows.
  template <class T, class... Parts>
  std::optional<T> Find(const Parts&... key) {
    std::optional<T> copy;
    With([&](Call& call) {
      if (const T* row = call.Find<T>(key...)) {
        copy = *row;
      }
    });
    return copy;
  }
  template <class T, class... Parts>
  T Own(const Parts&... restOfKey) {
    return Find<T>(uid, restOfKey...).value();
  }

  // Resources and items by their text ids; troops too, for GoodsId and Give.
  static int64_t GoodsId(std::string_view id);
  int64_t Has(std::string_view id);
  void Give(std::string_view id, int64_t amount);
  void TakeAll(std::string_view id);
  /// Of the highest building of a type.
  int64_t SlotOf(std::string_view buildingType);

  int64_t Now() const;
  /// Moves the clock, and runs what falls due.
  void Skip(int64_t seconds);
  /// What has been sent to the player since he was last asked, as "data" and "cmds".
  Json Received();
  /// What has been said in chats since this was last asked.
  std::vector<Json> Heard();
  /// The server's problems so far, if a test expects some.
  std::vector<std::string> Problems();

 private:
  std::unique_ptr<World> _world;
  int64_t _lastUid = 5000;
};

class SeasonedServerTest : public ServerTest {
 protected:
  SeasonedServerTest() : ServerTest(Account::Seasoned) {}
};

}  // namespace server
