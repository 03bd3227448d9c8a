// The queue of toasts.
#include "game/ui/toast_module.h"

#include <algorithm>

#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/notices/toast_mediators.h"

ToastModule& ModuleRefer::ToastModule() {
  return ModuleManager::Instance().RetrieveModule<::ToastModule>();
}

void ToastModule::OnRegister() {
  BaseModule::OnRegister();
  GameFacade::Instance().AddTicker(this);
  RegisterDialogTemplate(BASIC_TOAST, UINameConstant::StandardToastMediator);
  RegisterDialogTemplate(SIMPLE_TOAST, UINameConstant::SimpleToastMediator);
}

void ToastModule::OnRemove() {
  BaseModule::OnRemove();
  _list.clear();
  _oneFrameSortQueue.clear();
  _template.clear();
  GameFacade::Instance().RemoveTicker(this);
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
  const auto param = std::make_shared<BaseToastMediator::ToastParam>();
  param->args = ToastArgs{{0, "", "", "", content}, std::nullopt};
  const int32_t id = UIManager::Instance().Open(window->second, param);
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
}

void ToastModule::UpdateQueue() {
  const bool areSorted = _oneFrameSortQueue.size() > 1;
  if (areSorted) {
    _oneFrameSortQueue.sort([](const auto& a, const auto& b) { return a->toastPriority > b->toastPriority; });
  }
  while (!_oneFrameSortQueue.empty()) {
    _list.splice(_list.end(), _oneFrameSortQueue, _oneFrameSortQueue.begin());
    if (areSorted && _list.size() == 2 && currentToast) {
      currentToast->Interrupted();  // more are waiting: the one on the screen makes room sooner
    }
  }
}

void ToastModule::OpenToast(const ToastBlock& block) {
  const auto param = std::make_shared<BaseToastMediator::ToastParam>();
  param->args = block.args;
  UIManager::Instance().Open(_template[block.toastType], param);  // the window calls SetCurrentToast
}

void ToastModule::Tick(float) {
  UpdateQueue();
  if (_list.empty()) {
    return;
  }
  if (!currentToast) {
    OpenToast(*_list.front());
    if (!currentToast) {
      NLogger::Error("a toast of type {0} could not be shown", _list.front()->toastType);
      _list.pop_front();  // it must not hold back the others
      return;
    }
  }
  if (!currentToast->isplaying && !currentToast->played) {
    _list.size() > 1 ? currentToast->FastPlay() : currentToast->Play();
  }
  if (currentToast->isplaying || !currentToast->played) {
    return;
  }
  if (_list.size() > 1 && (*std::next(_list.begin()))->toastType == _list.front()->toastType) {
    currentToast->Init();
    currentToast->SetArgs((*std::next(_list.begin()))->args);
  } else {
    UnloadCurToast();
  }
  _list.pop_front();
}
