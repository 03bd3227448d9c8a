// ToastModule: short notices that come and go by themselves.
//
//   ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_not_enough_material"));   // a line, at once
//   ModuleRefer::ToastModule().AddBasicToast("sp_icon_gold", "id_title", "id_content");    // a card, queued
#pragma once

#include <any>
#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"

class BaseToastMediator;

struct ToastData {
  int32_t internalId = 0;
  std::string id;
  std::string icon;
  std::string title;
  std::string content;
};

struct ToastArgs {
  ToastData data;
  std::optional<std::map<std::string, std::string>> para;  // named arguments of the content
};

class ToastModule : public BaseModule {
 public:
  static constexpr const char* BASIC_TOAST = "BASIC_TOAST";
  static constexpr const char* SIMPLE_TOAST = "SIMPLE_TOAST";

  struct ToastBlock {
    std::string toastType;
    std::any args;
    int32_t toastPriority = 0;  // among the toasts of one frame, the highest is shown first
  };

  /// Lets the caller set the priority of what it added; counts only in the same frame.
  class ToastHandle {
   public:
    explicit ToastHandle(std::shared_ptr<ToastBlock> block) : myToast(std::move(block)) {}
    void SetPriority(int32_t prio) const { myToast->toastPriority = prio; }

    std::shared_ptr<ToastBlock> myToast;
  };

  /// A type without a window is refused.
  std::optional<ToastHandle> AddToast(const std::string& type, std::any args);
  /// `title` and `content` are keys of texts.
  std::optional<ToastHandle> AddBasicToast(std::string imagePath, std::string title, std::string content);
  /// `args`: names and values of the content's arguments, in turn.
  std::optional<ToastHandle> AddBasicToast(const ToastData& data, const std::vector<std::string>& args);
  /// `content` is shown as it is.
  void AddSimpleToast(const std::string& content);

  void RegisterDialogTemplate(const std::string& type, const std::string& uiMediatorName);

  // Called by the toasts' windows.
  void SetCurrentToast(BaseToastMediator* toast);
  void ResetSimpleToast() { _currentSimpleToastMediatorId = -1; }

  void UnloadCurToast();
  void Tick();

  void OnRegister() override;
  void OnRemove() override;

 private:
  void UpdateQueue();
  void SortAndAddQueuedToasts();
  void OpenFirstToast();
  void FinishFirstToast();

  std::list<std::shared_ptr<ToastBlock>> _list;  // the first one is on the screen
  std::list<std::shared_ptr<ToastBlock>> _oneFrameSortQueue;
  std::map<std::string, std::string> _template;  // window by type
  Ref<BaseToastMediator> currentToast;
  bool _hasOpenedFirst = false;  // still set when somebody else has closed its window
  int32_t _currentSimpleToastMediatorId = -1;
};
