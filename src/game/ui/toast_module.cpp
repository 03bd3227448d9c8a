// The queue of toasts.
#include "game/ui/toast_module.h"

#include <algorithm>

#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/notices/toast_windows.h"

// Shows queued toasts one after the other and simple toasts at once, past the queue. AddToast puts
// a block into the queue of the current frame, and Tick moves it to _list, whose front is the
// toast on the screen. Tick then opens the window, starts it and removes the front once it has
// played. currentToast and _hasOpenedFirst together tell whether the front still needs a window.
// Types must be registered before toasts of them are added.
REGISTER_MODULE(ToastModule);

void ToastModule::OnRegister() {
  Listen().EveryFrame(&ToastModule::Tick);
  RegisterDialogTemplate(BASIC_TOAST, UINameConstant::StandardToastMediator);
  RegisterDialogTemplate(SIMPLE_TOAST, UINameConstant::SimpleToastMediator);
}

void ToastModule::OnRemove() {
  _list.clear();
  _oneFrameSortQueue.clear();
  _template.clear();
  _hasOpenedFirst = false;
}

void ToastModule::RegisterDialogTemplate(const std::string& type, const std::string& uiMediatorName) {
  NLogger::Assert(_template.emplace(type, uiMediatorName).second, "toast type {0} has a window already",
                  type);
}

std::optional<ToastModule::ToastHandle> ToastModule::AddToast(const std::string& type, std::any args) {
  if (!_template.contains(type)) {
    NLogger::Error("no window shows toasts of type {0}", type);  // in the queue it would hold back all others
    return std::nullopt;
  }
  return ToastHandle(
      _oneFrameSortQueue.emplace_back(std::make_shared<ToastBlock>(ToastBlock{type, std::move(args)})));
}

std::optional<ToastModule::ToastHandle> ToastModule::AddBasicToast(std::string imagePath, std::string title,
                                                                   std::string content) {
  return AddToast(BASIC_TOAST, ToastArgs{{0, "", std::move(imagePath), std::move(title), std::move(content)},
                                         std::nullopt});
}

std::optional<ToastModule::ToastHandle> ToastModule::AddBasicToast(const ToastData& data,
                                                                   const std::vector<std::string>& args) {
  if (args.size() % 2 != 0) {
    return std::nullopt;
  }
  // The list alternates names and values: "a", "1", "b", "2" becomes two entries. An odd count or
  // a repeated name queues nothing.
  std::map<std::string, std::string> named;
  for (size_t i = 0; i < args.size(); i += 2) {
    if (!named.emplace(args[i], args[i + 1]).second) {
      NLogger::Error("the argument {0} of a toast is given twice", args[i]);
      return std::nullopt;
    }
  }
  return AddToast(BASIC_TOAST, ToastArgs{data, std::move(named)});
}

void ToastModule::AddSimpleToast(const std::string& content) {
  const auto window = _template.find(SIMPLE_TOAST);
  if (window == _template.end() || window->second.empty()) {
    return;
  }
  if (_currentSimpleToastMediatorId != -1) {
    UIManager::Instance().Close(_currentSimpleToastMediatorId, nullptr, true);
  }
  const int32_t id = UIManager::Instance().Open(
      window->second, AsParameter(ToastParam{.args = ToastArgs{{0, "", "", "", content}, std::nullopt}}));
  // Open answers 0 when no window came up, which is stored as -1, the mark for nothing to close.
  _currentSimpleToastMediatorId = id == 0 ? -1 : id;
}

void ToastModule::SetCurrentToast(BaseToastMediator* toast) {
  if (toast) {
    currentToast = toast;
  }
}

void ToastModule::UnloadCurToast() {
  if (currentToast) {
    UIManager::Instance().Close(currentToast->RuntimeId, nullptr, true);
  }
  currentToast = nullptr;
  _hasOpenedFirst = false;
}

void ToastModule::UpdateQueue() {
  if (_oneFrameSortQueue.size() > 1) {
    SortAndAddQueuedToasts();
  } else {
    _list.splice(_list.end(), _oneFrameSortQueue);
  }
}

void ToastModule::SortAndAddQueuedToasts() {
  // Sorting a std::list is stable, so equal priorities keep the order in which they were added: 1,
  // 5, 5 becomes 5, 5, 1. Priority counts within one batch only and never overtakes what is
  // already in _list.
  _oneFrameSortQueue.sort([](const auto& a, const auto& b) { return a->toastPriority > b->toastPriority; });
  while (!_oneFrameSortQueue.empty()) {
    _list.splice(_list.end(), _oneFrameSortQueue, _oneFrameSortQueue.begin());
    // Blocks move over singly so that the size passes through 2. With one toast showing and three
    // arriving it goes 2, 3, 4, and the interruption happens once.
    if (_list.size() == 2 && currentToast) {
      currentToast->Interrupted();  // more are waiting: the one on the screen makes room sooner
    }
  }
}

void ToastModule::OpenFirstToast() {
  const ToastBlock& block = *_list.front();
  _hasOpenedFirst = true;
  // The window calls SetCurrentToast.
  UIManager::Instance().Open(_template[block.toastType], AsParameter(ToastParam{.args = block.args}));
  if (!currentToast) {
    NLogger::Error("a toast of type {0} could not be shown", block.toastType);
  }
}

/// The next toast of the same type gets its window.
void ToastModule::FinishFirstToast() {
  // Copied, because removing the front may destroy the block that holds the string.
  const std::string type = _list.front()->toastType;
  _list.pop_front();
  // The window is kept, and so are currentToast and _hasOpenedFirst, so the next Tick plays the
  // new front without opening anything.
  if (currentToast && !_list.empty() && _list.front()->toastType == type) {
    currentToast->Init();
    currentToast->SetArgs(_list.front()->args);
  } else {
    UnloadCurToast();
  }
}

void ToastModule::Tick() {
  UpdateQueue();
  if (_list.empty()) {
    return;
  }
  // The flag keeps a toast from opening twice. If its window vanishes midway, currentToast is
  // empty but the flag still set, so the toast is finished below and UnloadCurToast clears the
  // flag for the next one.
  if (!currentToast && !_hasOpenedFirst) {
    OpenFirstToast();
  }
  if (currentToast && !currentToast->isplaying && !currentToast->played) {
    _list.size() > 1 ? currentToast->FastPlay() : currentToast->Play();
  }
  // A toast whose window has failed, or was closed by the back key, must not hold back the others.
  if (!currentToast || (currentToast->played && !currentToast->isplaying)) {
    FinishFirstToast();
  }
}
