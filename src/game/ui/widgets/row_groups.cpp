// Groups of rows that are told apart by their looks.
#include "game/ui/widgets/row_groups.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/scene/transform.h"
#include "engine/ui/image.h"
#include "framework/core/coroutine_manager.h"
#include "framework/ui/table_view.h"

// Styles rows by their order from top to bottom. Rows enter a static list, one per component type
// and group number, when they are enabled and leave it when they are disabled. Either change
// starts a routine that sorts the whole group in the next frame and styles it anew, so no row has
// to know its neighbours. Rows of a table view go round the groups: they get their colour straight
// from the index of their cell.
REGISTER_COMPONENT(ColorItemComponent);
REGISTER_COMPONENT(DivideLineComponent);

namespace {

/// The enabled members of each group.
template <class T>
class RowGroups {
 public:
  // Adding a member twice has no effect; a double entry would use up two indices and upset the
  // alternation below it.
  static void Add(int group, T& item) {
    std::vector<Ref<T>>& members = All()[group];
    if (std::ranges::find(members, Ref<T>(&item)) == members.end()) {
      members.emplace_back(&item);
    }
  }

  // A group that loses its last member leaves the map as well. An unknown group or item changes
  // nothing.
  static void Remove(int group, T& item) {
    const auto members = All().find(group);
    if (members != All().end()) {
      std::erase(members->second, Ref<T>(&item));
      if (members->second.empty()) {
        All().erase(members);
      }
    }
  }

  /// From the highest on the screen to the lowest.
  static std::vector<Ref<T>> Sorted(int group) {
    const auto members = All().find(group);
    if (members == All().end()) {
      return {};
    }
    // References that have become empty must go before the sort, because its projection
    // dereferences each one.
    std::erase_if(members->second, [](const Ref<T>& item) { return !item; });
    // Greater y comes first, and rows of equal height keep the order they had. The caller gets a
    // copy, so a change of the group doesn't disturb its loop.
    std::ranges::stable_sort(members->second, std::ranges::greater(),
                             [](const Ref<T>& item) { return item->Place().Position().y; });
    return members->second;
  }

 private:
  static std::map<int, std::vector<Ref<T>>>& All() {
    static std::map<int, std::vector<Ref<T>>> groups;
    return groups;
  }
};

// Takes the number of the group, not its rows: the members are looked up after the wait, so a row
// that has left by then is not touched. Ten rows enabled in one frame start ten routines, which
// repeat the same work with the same result.
engine::Routine InNextFrame(void (*work)(int group), int group) {
  co_await engine::NextFrame();
  work(group);
}

void ShowDividers(int group) {
  const auto rows = RowGroups<DivideLineComponent>::Sorted(group);
  for (const auto& row : rows) {
    if (auto* line = row->Get<engine::Image>()) {
      // Of three rows the upper two get a line; a single row is also the last one and gets none.
      line->SetEnabled(row != rows.back());
    }
  }
}

}  // namespace

void ColorItemComponent::Describe(engine::ComponentDescription<ColorItemComponent>& type) {
  type.Field("groupId", &ColorItemComponent::group_id);
  type.Field("useGroup", &ColorItemComponent::useGroup);
  type.Field("spriteState0", &ColorItemComponent::sprite_state_0);
  type.Field("spriteState1", &ColorItemComponent::sprite_state_1);
  type.Field("image", &ColorItemComponent::image);
}

void ColorItemComponent::SetIndex(int index) {
  if (!image) {
    image = Get<engine::Graphic>();
  }
  if (image) {
    // Index 0 takes sprite_state_0, index 1 sprite_state_1, index 2 the first again. A negative
    // odd index gives -1 here, not 1, and so takes sprite_state_0.
    image->SetColor(index % 2 == 1 ? sprite_state_1 : sprite_state_0);
  }
}

void ColorItemComponent::SetIndexWithoutGroup(int index) {
  // From now on SetGroup passes this row over, so enabling it again doesn't enter it into a group
  // that would colour it by height.
  useGroup = false;
  SetIndex(index);
}

void ColorItemComponent::SetGroup(int group, ColorItemComponent& item) {
  if (item.useGroup) {
    RowGroups<ColorItemComponent>::Add(group, item);
    ReLayOutGroupDelay(group);
  }
}

void ColorItemComponent::RemoveGroup(int group, ColorItemComponent& item) {
  if (item.useGroup) {
    RowGroups<ColorItemComponent>::Remove(group, item);
    ReLayOutGroupDelay(group);
  }
}

void ColorItemComponent::ReLayOutGroupDelay(int group) {
  CoroutineManager::Start(InNextFrame(&ReLayOutGroup, group));
}

void ColorItemComponent::ReLayOutGroup(int group) {
  int index = 0;
  for (const auto& row : RowGroups<ColorItemComponent>::Sorted(group)) {
    row->SetIndex(index++);
  }
}

void ColorItemComponent::SetTableView(TableView& view) {
  view.SetCreateCallBack([](engine::Transform& cell, int index) {
    // IColorItem is no base of BaseComponent, so only a dynamic_cast gets from one to the other. A
    // cell that doesn't implement it, or has no colour component to give, is left as it is.
    auto* item = dynamic_cast<IColorItem*>(cell.Get<BaseComponent>());
    if (ColorItemComponent* color = item ? item->GetColorComponent() : nullptr) {
      color->SetIndexWithoutGroup(index);
    }
  });
}

void DivideLineComponent::Describe(engine::ComponentDescription<DivideLineComponent>& type) {
  type.Field("groupId", &DivideLineComponent::group_id);
}

void DivideLineComponent::OnEnable() {
  RowGroups<DivideLineComponent>::Add(group_id, *this);
  CoroutineManager::Start(InNextFrame(&ShowDividers, group_id));
}

void DivideLineComponent::OnDisable() {
  RowGroups<DivideLineComponent>::Remove(group_id, *this);
  // The row above may have become the last one and must then lose its line.
  CoroutineManager::Start(InNextFrame(&ShowDividers, group_id));
}
