// Each group remembers which dialogs lay below it: once just these are open again, the player is back.
#include "framework/ui/waiting_popups.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "framework/ui/ui_manager.h"

namespace Brimwork {
namespace {

using Window = std::shared_ptr<UIMediatorLifeCircle>;

// Sets the open popups aside while the player is led elsewhere, and brings them back afterwards.
// ComeBackAfter hides them, takes them out of UIManager and keeps them in a new group with the
// dialogs open at that time; Update compares these dialogs with the open ones and settles groups
// from the latest backwards. TakeBack and TakeBackAll return popups to the manager early, without
// showing them.
struct Group {
  std::vector<Window> dialogs;
  std::vector<Window> popups;
};

/// The latest comes last.
std::vector<Group>& Groups() {
  static std::vector<Group> groups;
  return groups;
}

std::vector<Window> OpenedOn(UIMediatorType layer) {
  UIManager& windows = UIManager::Instance();
  std::vector<Window> opened;
  const engine::Transform* root = windows.GetRootForType(layer);
  for (size_t i = 0; root && i < root->ChildCount(); ++i) {
    const auto* window = root->Child(i).Object().Get<UIMediator>();
    // A child that is no window, or one the manager does not know, is passed over; popups already
    // set aside are therefore not collected twice.
    const Window found = window ? windows.GetUIMediatorLifeCircle(window->RuntimeId) : nullptr;
    if (found && found->ContainsLifeCircleState(LifeCircleState::Opened)) {
      opened.push_back(found);
    }
  }
  return opened;
}

void PutBack(const Window& popup) {
  UIManager::Instance().AddUIMediatorLifeCircle(popup);
}

}  // namespace

void ComeBackAfter(const Delegate<void()>& lead) {
  UIManager& windows = UIManager::Instance();
  const Group group{OpenedOn(UIMediatorType::Dialog), OpenedOn(UIMediatorType::Popup)};
  for (const Window& popup : group.popups) {
    windows.Hide(popup->RuntimeId);
    windows.RemoveUIMediatorLifeCircle(popup->RuntimeId);
  }
  // Stored before lead runs, so that an Update during it already finds this group.
  Groups().push_back(group);
  lead();
  WaitingPopups::Update();  // it may have opened none
}

void WaitingPopups::TakeBack(int runtimeId) {
  for (Group& group : Groups()) {
    const auto popup = std::ranges::find(group.popups, runtimeId, &UIMediatorLifeCircle::RuntimeId);
    if (popup != group.popups.end()) {
      PutBack(*popup);
      group.popups.erase(popup);
      return;
    }
  }
}

void WaitingPopups::TakeBackAll() {
  for (const Group& group : std::exchange(Groups(), {})) {
    std::ranges::for_each(group.popups, &PutBack);
  }
}

void WaitingPopups::Update() {
  UIManager& windows = UIManager::Instance();
  while (!Groups().empty()) {
    const std::vector<Window> dialogs = OpenedOn(UIMediatorType::Dialog);
    const auto isOpen = [&dialogs](const Window& dialog) { return std::ranges::count(dialogs, dialog) > 0; };
    const bool areAllThere = std::ranges::all_of(Groups().back().dialogs, isOpen);
    // With A and B remembered, A, B and C open means waiting; A and B alone show the popups again;
    // A alone closes them, as B is gone.
    if (areAllThere && dialogs.size() > Groups().back().dialogs.size()) {
      return;  // the player is still away
    }
    // Taken off the list before any window is touched, so that a nested Update cannot settle the
    // same group again.
    const Group group = std::move(Groups().back());
    Groups().pop_back();
    std::ranges::for_each(group.popups, &PutBack);
    for (const Window& popup : group.popups) {
      areAllThere ? windows.Show(popup->RuntimeId) : windows.Close(popup->RuntimeId);
    }
    windows.UpdateZBlock();
    windows.UpdateSortingOrder();
  }
}

}  // namespace Brimwork
