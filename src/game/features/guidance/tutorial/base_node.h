// BaseNode: one instruction of the tutorial. Each kind makes itself known in its own .cpp:
//
//   const bool isKnown = BaseNode::AddKind<Wait>("wait");
#pragma once

#include <memory>
#include <string>

#include "framework/core/listeners.h"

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
  virtual void Update(float /*delta*/) {}
  /// After its end, and for every node of a cancelled step. Ends what it listens to and takes the hand away.
  virtual void OnEnd();
  virtual bool IsFinish() const { return _finish; }
  /// Notes on the device that the player has come this far.
  void SaveToPrefs() const;

 protected:
  static constexpr float SmoothTime = 0.5f;  // seconds that a window gets to settle

  /// Until the node ends.
  Listeners& Listen() { return _listeners; }

  bool _finish = false;

 private:
  static bool AddKind(const std::string& type, std::shared_ptr<BaseNode> (*make)());

  Listeners _listeners{this};
};
