// Decides for each frame whether time passes in it.
#include "game/driver/frame_runner.h"

#include <thread>

#include "engine/assets/asset_store.h"
#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/time.h"
#include "engine/web/web_client.h"
#include "framework/core/game_facade.h"
#include "framework/core/task_manager.h"
#include "framework/core/time_utils.h"
#include "framework/service/http_processors.h"
#include "framework/service/service_manager.h"
#include "game/driver/driver_failure.h"
#include "game/driver/server_control.h"

namespace {

constexpr float SecondsPerFrame = 0.04f;
// A coarse wait of one second takes 4 frames instead of 25.
constexpr float LongestFrame = 0.25f;
constexpr double LongestRetry = 40;  // the game gives up earlier
// The only limits in real time. They end what hangs, and are no measure of speed.
constexpr std::chrono::seconds LongestStandstill(120);
constexpr std::chrono::seconds LongestRoundTrip(15);

bool IsGameTicking() {
  return !GameFacade::Instance().GamePause();
}

bool IsAwaitingAnswers() {
  return IsGameTicking() && HttpServiceRequest::CountUnderWay() > 0;
}

bool CanHearPushes() {
  return IsGameTicking() && ServiceManager::Instance().IsLyrReady();
}

}  // namespace

FrameRunner::FrameRunner(Pace pace) : _pace(pace) {
  SetDrawing(false);
}

// The clocks are released only if they were really taken over.
FrameRunner::~FrameRunner() {
  engine::SkipDrawing(false);
  if (_ownsClocks) {
    TimeUtils::TieLocalTimeToFrames(false);
    ServerControl::Ask("clock", Json::Object({{"hold", false}}));
  }
}

void FrameRunner::TakeOverClocks() {
  // Without an answer from the server neither clock is tied to the frames, and MoveServerClock
  // does nothing.
  _ownsClocks = ServerControl::Ask("clock", Json::Object({{"hold", true}})).has_value();
  _serverClockMovedAt = engine::Time::RealSinceStartup();
  TimeUtils::TieLocalTimeToFrames(_ownsClocks);
}

void FrameRunner::SetDrawing(bool isOn) const {
  engine::SkipDrawing(!isOn && _pace == Pace::FullSpeed);
}

void FrameRunner::SetHurried(bool isHurried) {
  _isHurried = isHurried;
  _heldBack = 0;
}

bool FrameRunner::IsStandingStill() {
  return IsWorkUnderWay() || _isRoundTripDue || IsAwaitingRoundTrip();
}

bool FrameRunner::IsWorkUnderWay() {
  return IsRequestUnderWay() || engine::AssetStore::IsBehind() ||
         (IsGameTicking() && (TaskManager::Instance().IsBusy() ||
                              (!_isHurried && ServiceManager::Instance().IsLyrConnecting())));
}

bool FrameRunner::IsRequestUnderWay() {
  const int count = engine::WebClient::Instance().UnderWay();
  // The server is asked only when more requests are under way than are known to be held back. With
  // 3 under way and 2 known, an answer of 3 lets time pass again. If no answer comes, all of them
  // count as held back, so the game doesn't stand still for them.
  if (_isHurried && count > _heldBack) {
    const std::optional<Json> answer = ServerControl::Ask("hold");
    _heldBack = answer ? (*answer)["held"].AsInt() : count;
  }
  return count > _heldBack;
}

bool FrameRunner::IsRetryDue() const {
  return !_isImpatient && !_isHurried && _unanswered < LongestRetry && IsAwaitingAnswers();
}

double FrameRunner::PlayTime() const {
  return engine::Time::RealSinceStartup() - _retryTime;
}

void FrameRunner::RunFrame(bool isCoarse) {
  // Ctrl+C and a request to terminate arrive in this form too, also without a display.
  if (const engine::Window* window = engine::Window::Current(); window && window->IsClosed()) {
    throw DriverFailure("the window was closed");
  }
  // Work only marks the round trip as due; the question goes out in the first frame without work.
  // Asked earlier, it could be answered before the last pushes were sent.
  if (IsWorkUnderWay()) {
    _isRoundTripDue = true;
  } else if (_isRoundTripDue && !IsAwaitingRoundTrip()) {
    StartRoundTrip();
  }
  // Judged before the frame, since the frame itself may bring the answer and its time still
  // belongs to the wait.
  const bool isRetryDue = IsRetryDue();
  const double start = engine::Time::RealSinceStartup();
  if (_pace == Pace::Life) {
    _livePace.RunFrame();
  } else if (IsStandingStill()) {
    RunTimelessFrame();
  } else {
    _timelessFrames = 0;
    engine::Step(isCoarse && !_isHurried ? LongestFrame : SecondsPerFrame);
    MoveServerClock();
  }
  const double passed = engine::Time::RealSinceStartup() - start;
  _retryTime += isRetryDue ? passed : 0;
  _unanswered = IsAwaitingAnswers() ? _unanswered + passed : 0;
}

bool FrameRunner::IsAwaitingRoundTrip() const {
  // After the longest round trip the wait ends without an answer, and so it does when pushes can
  // no longer be heard.
  return _isRoundTripBack && !*_isRoundTripBack && CanHearPushes() &&
         Clock::now() - _roundTripStart < LongestRoundTrip;
}

/// The connection keeps its order: once a question is answered, all earlier pushes have arrived.
void FrameRunner::StartRoundTrip() {
  _isRoundTripDue = false;
  _isRoundTripBack = nullptr;
  if (CanHearPushes()) {
    // Each question has its own flag, shared with its callback. A late answer thus can't settle a
    // newer question, nor write into a runner that is gone.
    _isRoundTripBack = std::make_shared<bool>(false);
    _roundTripStart = Clock::now();
    ServiceManager::Instance().GetOnlineUsers(
        {}, [isBack = _isRoundTripBack](const std::vector<int64_t>&) { *isBack = true; });
  }
}

void FrameRunner::RunTimelessFrame() {
  // The first frame of a row notes the time, and the later ones measure the standstill from it.
  // The count starts anew before the throw, so that the next step isn't blamed for the same wait.
  if (_timelessFrames++ == 0) {
    _lastFrame = Clock::now();
  } else if (Clock::now() - _lastFrame > LongestStandstill) {
    _timelessFrames = 0;
    throw DriverFailure("the game has waited two minutes for the server, or asks it without end");
  }
  if (!engine::AssetStore::IsBehind()) {  // the longer it takes, the more of the processor the others get
    // Sleeps 2, 4, 6, 8 and then 10 milliseconds at a time.
    std::this_thread::sleep_for(std::chrono::milliseconds(std::min(2 * _timelessFrames, 10)));
  }
  engine::Step(0);
}

void FrameRunner::MoveServerClock() {
  // Only whole seconds are sent, and the rest is carried over: after 2.7 seconds the server skips
  // 2, and 0.7 counts towards the next time.
  const auto seconds = static_cast<int64_t>(engine::Time::RealSinceStartup() - _serverClockMovedAt);
  if (_ownsClocks && seconds > 0) {
    _serverClockMovedAt += static_cast<double>(seconds);
    ServerControl::Ask("clock", Json::Object({{"skip", seconds}}));
  }
}
