// Folds and unfolds a section.
#include "game/features/alliance/settings/base_collapse_component.h"

#include "game/features/alliance/parts/unfolding.h"

// Builds a foldable card whose state is the single flag _collapsed. Binding and tapping both go
// through SetCollapseStatus, which brings the chevron, the body and the subclass's hook in line
// with it.
Pane BaseCollapseComponent::Section(Pane part, const std::string& name, const char* title) {
  Pane card = part.Card();
  Pane header = card.Row().Name("p_header_" + name).Size(0, 48).OnClick(&Self::OnCollapseClick);
  Pane chevron = header.States(BIND(_chevron)).Size(28, 28);
  chevron.Image("sp_sign_right").Name("p_icon_chevron_" + name + "_collapsed").Size(28, 28);
  chevron.Image("sp_sign_down").Name("p_icon_chevron_" + name + "_expanded").Size(28, 28);
  header.Heading(title).Name("p_text_change_" + name);
  return card.Column(BIND(_objExpandedView, "p_expand_change_" + name)).Hidden();
}

void BaseCollapseComponent::SetCollapseStatus() {
  // False picks the first image that Section adds, the collapsed one, so their order matters.
  _chevron->Show(!_collapsed);
  SetVisible(_objExpandedView, !_collapsed);
  _collapsed ? OnCollapsed() : OnExpanded();
}

void BaseCollapseComponent::OnCollapseClick() {
  _collapsed = !_collapsed;
  SetCollapseStatus();
  // Comes after SetCollapseStatus, because the body must be visible for its height to count.
  if (!_collapsed) {
    ShowUnfolded(Object());
  }
}
