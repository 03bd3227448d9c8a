// UIHelper: opens a window once the server has answered all that the window needs.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/ui_mediator.h"

namespace Brimwork {

class BaseServiceParameter;
class BaseServiceResponse;

class OpenUIWaitMsg : public BrimObject {
 public:
  using Requests = std::vector<std::shared_ptr<BaseServiceParameter>>;

  /// Sends the requests and opens the window after the last answer. The screen is locked meanwhile, at most
  /// for 15 s.
  void Open(const std::string& name, const std::shared_ptr<UIMediator::UIParameter>& parameter,
            const Requests& requests);
  /// Gives the present wait up.
  void Release() override;

 private:
  void OnResponseCallBack(bool ok, const BaseServiceResponse& response);

  std::string ui_name;
  std::shared_ptr<UIMediator::UIParameter> ui_parameter;
  Requests msg_arameters;
  int listener_ref = 0;  // answers that are still missing
  int _wait = 0;         // number of the present wait: the time-out of an earlier one must not end it
};

namespace UIHelper {

/// There is one wait at a time; a new one takes the place of the last.
void OpenUIWaitMsgs(const std::string& name, const std::shared_ptr<UIMediator::UIParameter>& parameter,
                    const OpenUIWaitMsg::Requests& serviceParameter);

}  // namespace UIHelper
}  // namespace Brimwork
