// A locked group is grey; the one that is researched has turning rings and a bar.
#include "game/features/economy/research/research_item_renderer.h"

#include "data/config/research.h"
#include "data/job.h"
#include "data/topology_data.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/economy/research/research_module.h"
#include "game/ui/kit.h"

// Draws a research group as a tile and keeps it current. Feeding sets picture and name; Refresh
// then asks ResearchModule for tier, level, lock and running state. SetRunning alone switches the
// bar, the tweens and the refresh on every frame, and both RefreshTime and Release use it to end
// them. StopShowProgress takes effect at the next Refresh, so it belongs before the feed.
REGISTER_PART(ResearchItemRenderer);

namespace {

constexpr engine::Color OpenColor{0.29f, 0.17f, 0.09f};
constexpr engine::Color LockedColor{0.45f, 0.39f, 0.33f};

}  // namespace

void ResearchItemRenderer::Describe(WindowDescription<Self>& part) {
  part.Prefab(PrefabPathConstant::CHILD_TECH).Size(170, 170);
  Pane card = part.Stack(BIND(_button, "p_btn_tech")).Grow().On("sp_card").OnClick(&Self::OnClick).Centered();
  Pane content = card.Column().Grow().Spacing(0);
  content.Space();
  Pane picture = content.Stack().Size(104, 104);
  picture.Image(BIND(_status, "p_icon_status"), "sp_glow").Size(120, 120).At(Edge::Middle).Hidden();
  picture.Image(BIND(_outerRing, "p_ring_outer"), "sp_research_ring")
      .Size(104, 104)
      .At(Edge::Middle)
      .Hidden();
  picture.Image(BIND(_innerRing, "p_ring_inner"), "sp_research_ring").Size(88, 88).At(Edge::Middle).Hidden();
  picture.Image(BIND(_icon, "p_icon_tech")).Size(68, 68).At(Edge::Middle);
  content.Text(BIND(_level, "p_text_level")).Small();
  content.Text(BIND(_name, "p_text_name")).Small().Bold();
  content.Space();
  card.Image("sp_talent_tag").Size(34, 34).At(Edge::TopLeft, {4, 4}).Caption(BIND(_tier, "p_text_tier"));
  card.Image(BIND(_lock, "p_icon_lock"), "sp_lock_mark").Size(34, 34).At(Edge::TopRight, {4, 4});
  card.Bar(BIND(_progress, "p_progress_bar"))
      .Caption(BIND(_time, "p_text_time"))
      .Size(150, 26)
      .At(Edge::Bottom, {0, 66})
      .Hidden();
}

void ResearchItemRenderer::OnFeed(const int32_t& groupId) {
  // An unknown id leaves picture and name as they were, but the state below is still refreshed.
  if (const auto* group = ConfigRefer::ResearchGroupConfig().Find(groupId)) {
    ShowSprite(_icon, group->Image);
    _name->SetText(group->LocName());
  }
  Refresh();
}

void ResearchItemRenderer::Refresh() {
  _tier->SetText(ModuleRefer::ResearchModule().GetTierDesc(Item()));
  _level->SetText(ModuleRefer::ResearchModule().GetLevelDesc(Item()));
  // Asks for the lock anew, which replaces whatever Active or Freeze has set on the tile.
  SetLocked(IsLock());
  SetRunning(_showProgress && ModuleRefer::ResearchModule().GetResearchingGroupId() == Item());
}

void ResearchItemRenderer::SetLocked(bool isLocked) {
  SetGray(_button, isLocked);
  SetVisible(_lock, isLocked);
  for (const auto& text : {_level, _name}) {
    text->SetColor(isLocked ? LockedColor : OpenColor);
  }
}

void ResearchItemRenderer::SetRunning(bool isRunning) {
  // Stores the new state and leaves if it is the old one. Without this, each Refresh would restart
  // the tweens and add another listener for every frame.
  if (std::exchange(_isRunning, isRunning) == isRunning) {
    return;
  }
  for (const auto& image : {_status, _outerRing, _innerRing}) {
    SetVisible(image, isRunning);
  }
  SetVisible(_progress, isRunning);
  // These tweens loop without end, so they run on until they are stopped here.
  for (engine::Tween& tween : _animation) {
    tween.Stop();
  }
  if (!isRunning) {
    Listen().End();
    return;
  }
  using Loop = engine::Tween::Loop;
  constexpr float HalfTurnSeconds = 10;
  // Incremental loops go on from the angle reached: two loops of 180 degrees make a full turn in
  // 20 seconds. The rings turn against each other, while the glow fades to half and back, 2
  // seconds each way.
  _animation = {engine::TweenLocalRotationBy(_outerRing->Place(), {0, 0, 180}, HalfTurnSeconds)
                    .SetLoops(-1, Loop::Incremental),
                engine::TweenLocalRotationBy(_innerRing->Place(), {0, 0, -180}, HalfTurnSeconds)
                    .SetLoops(-1, Loop::Incremental),
                engine::TweenAlpha(*_status, 0.5f, 2).SetLoops(-1, Loop::Yoyo)};
  Listen().EveryFrame(&Self::RefreshTime);
  // May call SetRunning(false) at once if there is no job or no time left. That works because the
  // new state is already stored and the listener already added, so both are undone.
  RefreshTime();
}

void ResearchItemRenderer::RefreshTime() {
  const auto job = ModuleRefer::ResearchModule().GetJob();
  if (!job || job->LeftTime() <= 0) {
    SetRunning(false);
    return;
  }
  _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  _progress->SetValue(job->PastPercent());
}

void ResearchItemRenderer::Release() {
  // Goes before the base's Release, so that no tween or frame listener still works on the images.
  SetRunning(false);
  Part::Release();
}

void ResearchItemRenderer::ShowLevel(bool isShown) {
  SetVisible(_level, isShown);
}

void ResearchItemRenderer::ShowName(bool isShown) {
  SetVisible(_name, isShown);
}

int32_t ResearchItemRenderer::Row() const {
  // A tile that stands outside a tree view has no node and counts as row 0.
  return _node ? _node->Row : 0;
}

bool ResearchItemRenderer::IsLock() const {
  return ModuleRefer::ResearchModule().IsLock(Item());
}

bool ResearchItemRenderer::IsLock(int32_t parent) const {
  return ModuleRefer::ResearchModule().IsLock(parent, Item());
}

bool ResearchItemRenderer::IsThrough(int32_t parent) const {
  return ModuleRefer::ResearchModule().IsThrough(parent, Item());
}

void ResearchItemRenderer::OnClick() {
  if (!_stopViewDetail) {
    ModuleRefer::ResearchModule().OpenGroup(Item());
  }
}
