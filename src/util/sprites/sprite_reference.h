// SpriteReference: remembers on a target which sprite it shows, and gives the name back when it shows another
// one or is destroyed.
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/core/brim_behaviour.h"

class SpriteReference : public BrimBehaviour {
 public:
  ~SpriteReference() override;

  const std::string& SpriteName() const { return _spName; }
  void SetSpriteName(const std::string& spriteName);
  void SetDestroyCallback(Delegate<void(std::string)> callback) { destroyBack = std::move(callback); }

  /// The sprite that was asked for last: an earlier one that arrives later is no longer wanted.
  std::string wantedName;
  /// Grows with each sprite that the target is to show, or no longer shows.
  int changes = 0;

  void Release() override {}
  void OnDestroy() override { SetSpriteName(""); }

 private:
  void TellSavers();

  std::string _spName;
  Delegate<void(std::string)> destroyBack;
};
