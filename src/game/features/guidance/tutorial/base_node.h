// BaseNode: one instruction of the tutorial. Each kind makes itself known in its own .cpp:
//
//   const bool isKnown = BaseNode::AddKind<Wait>("wait");
#pragma once

#include <memory>
#include <string>

#include "base/managed.h"

class StepData;

class BaseNode : public Managed {
 public:
  std::shared_ptr<StepData> Data;

  /// A node of the kind that the data name; none when this build has no such kind.
  static std::shared_ptr<BaseNode> Make(const std::shared_ptr<StepData>& data);
  template <class T>
  static bool AddKind(const std::string& type) {
    return AddKind(type, [] { return std::shared_ptr<BaseNode>(std::make_shared<T>()); });
  }

  virtual void OnStart() = 0;
  /// Once a frame, until the node is finished.
  virtual void Update(float delta) = 0;
  virtual void OnEnd() = 0;
  virtual bool IsFinish() const { return _finish; }
  /// Notes on the device that the player has come this far.
  void SaveToPrefs() const;

 protected:
  bool _finish = false;

 private:
  static bool AddKind(const std::string& type, std::shared_ptr<BaseNode> (*make)());
};
