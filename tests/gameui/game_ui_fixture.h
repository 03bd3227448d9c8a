// The common windows on their authored templates, with a few rows of tables, a player, and a finger.
#pragma once

#include "data/db/db_refer.h"
#include "engine/ui/quick_taps.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "tests/gameui/sample_rows.h"
#include "tests/ui/window_fixture.h"
#include "util/localization/localization.h"

class GameUiTest : public WindowTest {
 protected:
  static constexpr float FrameSeconds = 0.02f;

  GameUiTest() {
    Rows::Write(tables);
    Localization::Instance().MergeWithJsonText(Rows::Texts);
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(7);
    WindowCatalogue::RegisterMissing();
    Manager().RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
    Frame();
  }
  ~GameUiTest() override {
    Manager().CloseAll();
    ModuleManager::Instance().Release();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
    Localization::Instance().ClearAll();
  }

  /// Frames with the game's tickers.
  static void Run(float seconds) {
    for (long frames = std::lround(seconds / FrameSeconds); frames > 0; --frames) {
      engine::Step(FrameSeconds);
      GameFacade::Instance().Tick(FrameSeconds);
    }
  }
  void Receive(const std::string& tablesOfRows) {
    DatabaseManager::Instance().ReceiveData(Json::Parse("{\"set\": {" + tablesOfRows + "}}"), ++_dataTime);
  }

  /// An empty rectangle in the HUD, at a distance from the middle of the screen.
  static engine::RectTransform& Slot(engine::Vector2 size, engine::Vector2 position = {0, 0}) {
    engine::Transform* layer = Manager().GetRootForType(UIMediatorType::Hud);
    engine::SceneObject& object = engine::SceneObject::CreateRect("slot", layer);
    object.SetLayer(layer->Object().Layer());
    engine::RectOf(object)->SetSize(size);
    engine::RectOf(object)->SetAnchoredPosition(position);
    return *engine::RectOf(object);
  }
  /// A part from its template, in a slot of its own.
  template <class T>
  static T& Make(engine::Vector2 size = {100, 100}, engine::Vector2 position = {0, 0}) {
    engine::RectTransform& slot = Slot(size, position);
    const auto source = WindowTemplates::Of(*WindowCatalogue::Find(typeid(T)), size.x);
    engine::SceneObject& part = engine::Instantiate(*source, &slot);
    part.SetLayer(slot.Object().Layer(), true);
    Frame();
    return *part.Get<T>();
  }

  // What is on the screen, by the names of objects.
  static bool IsShown(std::string_view name) { return static_cast<bool>(engine::FindActive(name)); }
  template <class T = engine::RectTransform>
  static T& Shown(std::string_view name) {
    const auto object = engine::FindActive(name);
    T* found = object ? object->Get<T>() : nullptr;
    return found ? *found : throw std::runtime_error("nothing shows as " + std::string(name));
  }
  static std::string TextOf(std::string_view name) { return Shown<engine::Text>(name).GetText(); }
  static std::string SpriteOf(const engine::Image& image) {
    return image.GetSprite() ? image.GetSprite()->Name() : "";
  }
  /// All texts that are seen below an object, in the order of the hierarchy.
  static std::vector<std::string> TextsIn(const engine::Component& parent) {
    std::vector<std::string> texts;
    for (const auto* text : parent.Object().GetAllInChildren<engine::Text>(false)) {
      if (text->Object().ActiveInHierarchy() && !text->GetText().empty()) {
        texts.push_back(text->GetText());
      }
    }
    return texts;
  }
  /// In pixels, from the lower left corner.
  static engine::Rect OnScreen(const engine::Component& widget) {
    const auto corners = engine::RectOf(widget.Object())->WorldCorners();
    const engine::Canvas& canvas = *engine::Canvas::Around(widget.Object());
    const engine::Vector2 low = canvas.WorldToScreen(corners[0]);
    const engine::Vector2 high = canvas.WorldToScreen(corners[2]);
    return engine::Rect::MinMax(low.x, low.y, high.x, high.y);
  }
  bool HasLogged(std::string_view text) const {
    return std::ranges::any_of(problems,
                               [text](const std::string& line) { return line.find(text) != line.npos; });
  }

  /// A finger comes down, stays for a while, moves, and leaves.
  static void Touch(engine::Vector2 point, float seconds = FrameSeconds, engine::Vector2 move = {0, 0}) {
    constexpr int Steps = 4;
    engine::QuickTaps::Forget();  // the finger has rested
    engine::InputQueue::TouchDown(0, point);
    Run(seconds);
    for (int i = 1; i <= Steps && move != engine::Vector2(0); ++i) {
      engine::InputQueue::TouchMove(0, point + move * (static_cast<float>(i) / Steps));
      Run(FrameSeconds);
    }
    engine::InputQueue::TouchUp(0, point + move);
    Run(FrameSeconds);
  }
  static void Press(std::string_view name, float seconds = FrameSeconds) {
    Run(FrameSeconds);  // whatever has just been opened is laid out
    Touch(OnScreen(Shown(name)).Center(), seconds);
  }

  TablesFolder tables;

 private:
  int64_t _dataTime = 0;
};
