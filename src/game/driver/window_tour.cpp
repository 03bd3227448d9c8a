// One visit: what is wrong with the open window, what it logs, and what it leaves behind.
#include "game/driver/window_tour.h"

#include <algorithm>
#include <regex>
#include <set>
#include <sstream>

#include "base/listener_watch.h"
#include "data/db/city.h"
#include "data/db/package.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "framework/core/game_facade.h"
#include "framework/core/scene_contracts.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/driver.h"
#include "game/driver/screen_reading.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"

namespace WindowTour {
namespace {

constexpr Driver::Seconds TimeToOpen(0.8);  // animations end, lists fill
constexpr Driver::Seconds Moment(0.3);
constexpr Driver::Seconds TimeToSettle(3);  // cards are turned, and texts have written themselves

std::set<int> OpenWindowIds() {
  std::set<int> ids;
  for (const UIMediator* window : ScreenReading::OpenWindows()) {
    ids.insert(window->RuntimeId);
  }
  return ids;
}

/// The framework's own lists go by their event or operation, a Signal by the name that the compiler gives its
/// type.
bool IsSignal(const std::string& list) {
  return list.starts_with("6Signal");
}

/// Times run on between two readings, and so do the fractions of a percent of what fills by itself.
std::string WithoutTimes(const std::string& line) {
  static const std::regex time(R"((\d+d )?\d+(:\d\d)+|\.\d+(?=%))");
  return line.find_first_of(":%") != std::string::npos ? std::regex_replace(line, time, "") : line;
}

std::vector<std::string> LinesOf(const UIMediator& window) {
  std::istringstream tree(ScreenReading::LookOf(window.Object()));
  std::vector<std::string> lines;
  for (std::string line; std::getline(tree, line);) {
    lines.push_back(WithoutTimes(line));
  }
  return lines;
}

/// The first line in which two readings differ, as both have it.
std::string FirstDifference(const std::vector<std::string>& open, const std::vector<std::string>& anew) {
  const auto [here, there] = std::ranges::mismatch(open, anew);
  const auto textOf = [](const auto& lines, auto line) {
    return line == lines.end() ? std::string("nothing") : line->substr(line->find_first_not_of(' '));
  };
  return here == open.end() && there == anew.end()
             ? ""
             : "it shows " + textOf(open, here) + ", and opened anew " + textOf(anew, there);
}

/// The watchtower's windows show who is coming.
void SendScout(Driver& player) {
  const auto& city = ModuleRefer::PlayerModule().City();
  player.As(
      "Morgana", "March:StartMarch",
      Json::Object({{"x", city->map_x}, {"y", city->map_y}, {"type", "scout"}, {"troops", Json::Object()}}));
}

class Visitor {
 public:
  Visitor(Driver& player, const ClassDescription& window) : _player(player), _window(window) {}

  std::vector<WindowFault> Run(const std::function<void(Visitor&)>& visit) {
    const bool toleratedErrors = _player.TolerateErrors(true);
    try {
      _player.GoTo(_window.scene).CloseWindows();
      if (_window.name.starts_with("Radar") && ModuleRefer::PlayerModule().City()) {
        SendScout(_player);
      }
      _player.Errors().Take();  // the way here is not this window's
      _openBefore = OpenWindowIds();
      visit(*this);
    } catch (const DriverFailure& failure) {
      const std::string_view report = failure.what();
      Note("error", std::string(report.substr(0, report.find("\nSteps:"))));
    }
    _player.Errors().AskServer();
    for (std::string& error : _player.Errors().Take()) {
      Note("error", std::move(error));
    }
    RestartIfUnfit();
    _player.TolerateErrors(toleratedErrors);
    return std::move(_faults);
  }

  void OpenAndClose(const std::string& picturePath) {
    const ListenerWatch listeners;
    // The loading screen closes at its first tick once there is a scene.
    const bool mustNotTick = _window.name == UINameConstant::PreloadingUIMediator;
    GameFacade::Instance().SetGamePause(mustNotTick);
    int id = 0;
    engine::Guarded(_window.name, [&] { id = WindowCatalogue::OpenSample(_window.name); });
    _player.Wait(TimeToOpen);
    if (!picturePath.empty()) {
      _player.Shot(picturePath);
    }
    Parts parts;
    bool hasMovedView = false;
    if (UIMediator* window = UIManager::Instance().GetUIMediator(id)) {
      hasMovedView = dynamic_cast<const IFocusable*>(window) != nullptr;
      for (engine::Component* part : window->Object().GetAllInChildren<engine::Component>(true)) {
        parts.emplace_back(part->weak_from_this(), part->Type().Name());
      }
      std::ranges::move(LastingFaults(_player, *window), std::back_inserter(_faults));
    } else {
      Note("closed", "it doesn't stay open with its sample");
    }
    CloseWhatWasOpened();
    if (mustNotTick) {
      GameFacade::Instance().SetGamePause(false);
    }
    NoteListeners(listeners, parts, false);  // before the next frame sweeps the tickers of what is destroyed
    engine::Step(0);
    NoteListeners(listeners, parts, true);
    // The view goes back to where it was, and the next window's sample may be what is seen there.
    _player.Wait(Driver::Seconds(hasMovedView ? 2 : 0.1));
  }

  /// A short look is enough for most windows. The others get a long one.
  void ChangeTheWorld(const std::vector<std::function<void()>>& changes) {
    if (!FindDifferences(changes, Moment, Moment).empty()) {
      std::ranges::move(FindDifferences(changes, TimeToSettle, TimeToSettle), std::back_inserter(_faults));
    }
  }

 private:
  using Parts = std::vector<std::pair<std::weak_ptr<Managed>, std::string>>;  // with their classes' names

  std::vector<WindowFault> FindDifferences(const std::vector<std::function<void()>>& changes,
                                           Driver::Seconds look, Driver::Seconds secondLook) {
    std::vector<WindowFault> differences;
    Open(look);
    for (const auto& change : changes) {
      change();
      _player.Wait(look);
      const std::vector<std::string> open = Read();
      CloseWhatWasOpened();
      Open(look);
      std::string difference = FirstDifference(open, Read());
      if (!difference.empty()) {
        _player.Wait(secondLook);
        difference = FirstDifference(open, Read());
      }
      if (!difference.empty()) {
        differences.push_back({_window.name, open.empty() ? "closed" : "outdated", std::move(difference)});
      }
    }
    CloseWhatWasOpened();
    return differences;
  }

  void Open(Driver::Seconds time) {
    engine::Guarded(_window.name, [&] { _id = WindowCatalogue::OpenSample(_window.name); });
    _player.Wait(time);
  }
  std::vector<std::string> Read() const {
    const UIMediator* window = UIManager::Instance().GetUIMediator(_id);
    return window ? LinesOf(*window) : std::vector<std::string>();
  }

  void CloseWhatWasOpened() {
    const std::set<int> open = OpenWindowIds();
    for (auto id = open.rbegin(); id != open.rend(); ++id) {
      if (!_openBefore.contains(*id)) {
        engine::Guarded(_window.name, [id] { UIManager::Instance().Close(*id); });
      }
    }
    UIManager::Instance().HandleLowMemory();  // cached windows go too
  }

  /// The signals of the window's own buttons only go with its memory, at the end of a frame.
  void NoteListeners(const ListenerWatch& listeners, const Parts& parts, bool withSignals) {
    for (const auto& [part, name] : parts) {
      if (const auto kept = part.lock(); kept && kept->IsAlive()) {
        continue;  // it lives on in a pool
      }
      for (const std::string& list : listeners.ListsOf(part)) {
        if (withSignals || !IsSignal(list)) {
          Note("listener", name + " is left in " + (IsSignal(list) ? "a signal, " + list : list));
        }
      }
    }
  }

  void RestartIfUnfit() {
    if (GameFacade::Instance().GamePause() || !Driver::HasArrived()) {
      Utils::RestartGame();
      _player.RunUntil([] { return !Driver::HasArrived(); }, Driver::Patience);
      _player.Arrive();
    }
  }

  void Note(const char* kind, std::string detail) {
    WindowFault fault{_window.name, kind, std::move(detail)};
    if (std::ranges::find(_faults, fault) == _faults.end()) {
      _faults.push_back(std::move(fault));
    }
  }

  Driver& _player;
  const ClassDescription& _window;
  std::set<int> _openBefore;
  int _id = 0;
  std::vector<WindowFault> _faults;
};

}  // namespace

std::vector<const ClassDescription*> Choose(const std::vector<std::string>& names) {
  std::vector<const ClassDescription*> windows = WindowCatalogue::AllWindows();
  for (const std::string& name : names) {
    if (std::ranges::none_of(windows,
                             [&name](auto* window) { return ScreenReading::Matches(name, window->name); })) {
      throw DriverFailure("no window is called " + name);
    }
  }
  std::erase_if(windows, [&names](const ClassDescription* window) {
    return !names.empty() && std::ranges::none_of(names, [window](const std::string& name) {
      return ScreenReading::Matches(name, window->name);
    });
  });
  std::ranges::stable_sort(windows, {}, &ClassDescription::scene);
  return windows;
}

void MakeRich(Driver& player) {
  constexpr int64_t CountOfEach = 12'345;
  Json goods = Json::Object();
  for (const auto* item : DBRefer::PackageDatabase().Rows()) {
    goods.Set(std::to_string(item->i_item), CountOfEach);
  }
  player.Own(goods);
}

std::vector<WindowFault> LastingFaults(Driver& player, UIMediator& window) {
  const Ref<UIMediator> held = &window;
  std::vector<WindowFault> faults = InspectWindow(window);
  if (!faults.empty()) {
    player.Pass(Moment);
    const std::vector<WindowFault> later = held ? InspectWindow(*held) : std::vector<WindowFault>();
    std::erase_if(faults, [&later](const WindowFault& fault) {
      return std::ranges::find(later, fault) == later.end();
    });
  }
  return faults;
}

std::vector<WindowFault> Visit(Driver& player, const ClassDescription& window,
                               const std::string& picturePath) {
  return Visitor(player, window).Run([&](Visitor& visitor) { visitor.OpenAndClose(picturePath); });
}

std::vector<WindowFault> FindOutdated(Driver& player, const ClassDescription& window,
                                      const std::vector<std::function<void()>>& changes) {
  return Visitor(player, window).Run([&](Visitor& visitor) { visitor.ChangeTheWorld(changes); });
}

}  // namespace WindowTour
