// The phases of AssetBundleSynchro, from a request for a check to the last bundle in the background.
#pragma once

#include "framework/assets/sync/asset_bundle_synchro.h"

namespace Brimwork {

// Phases that have names of their own inside the synchroniser: other state machines have an IdleState, too.
namespace BundleSync {

inline constexpr std::string_view Channel = "AssetBundleSynchro";

class BaseBundleSynchroState : public State {
 public:
  explicit BaseBundleSynchroState(AssetBundleSynchro& context) : _context(context) {}
  void Enter() override { _context.ResetSignals(); }
  void Tick(float) override {}
  void Exit() override {}

 protected:
  void TellFailure() {
    if (_context.Listener != nullptr) {
      _context.Listener->OnLoadAssetFailed();
    }
  }

  AssetBundleSynchro& _context;
};

class IdleState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;
  void Enter() override;
  void Exit() override;
};

}  // namespace BundleSync

/// Adds the phases and the conditions that lead from one to the next.
void AddSynchroStates(StateMachine& machine, AssetBundleSynchro& context);

}  // namespace Brimwork
