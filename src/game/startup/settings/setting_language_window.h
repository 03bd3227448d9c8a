// The languages of the game, and those that chats and mails are translated to.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares the window with the two lists of languages. Each list has a cell, a grid, renderers and
// methods of its own, so a change to how one is filled or selected has to be made for the other
// too.
class LanguageRenderer;

class SettingLanguageUIMediator : public UIMediator {
 public:
  using Self = SettingLanguageUIMediator;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  using Renderers = std::vector<Ref<LanguageRenderer>>;

  void UpdateGameLanguages();
  void UpdateChatLanguages();
  void SelectGameLanguage(const std::string& code);
  void SelectChatLanguage(const std::string& code);
  // Gets the renderer itself, from which the chosen language can be read.
  void OnGameLanguageChanged(LanguageRenderer& renderer);
  void OnChatLanguageChanged(LanguageRenderer& renderer);

  Ref<engine::SceneObject> _gameCell;
  Ref<engine::SceneObject> _chatCell;
  Ref<engine::SceneObject> _gameGrid;
  Ref<engine::SceneObject> _chatGrid;
  Renderers _gameLanguages;
  Renderers _chatLanguages;
};
