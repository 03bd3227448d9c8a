// CityPVEUIMediator: the window over the expedition's map. It shows a chapter's levels, pages through the
// chapters, moves the view, and tells how the last battle went.
#include "data/config/city_pve.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/countdown.h"
#include "game/features/expedition/map/city_pve_camera.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/expedition/map/map_cells.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/goto_utils.h"
#include "game/ui/back_key.h"
#include "game/ui/kit.h"
#include "game/ui/ui_component_helper.h"

class CityPVEUIMediator : public Window<>, public IBackKeyWindow {
 public:
  using Self = CityPVEUIMediator;
  static void Describe(WindowDescription<Self>& window);
  // The back key takes the same way out as the close button, so the map is given up in both cases.
  void OnBackKey() override { OnCloseClick(); }

 private:
  void OnOpen() override;
  void OnClose() override;

  void OnCityPveSceneLoaded();
  void OnDataReday();
  engine::Routine ShowResult();
  void UpdateAllStatus();
  void ShowChapter(int32_t chapter) { _chapterText->SetText(Utils::I18N("id_expedition_num", "0", chapter)); }
  void UpdateTags();
  void InitIcons();
  void UpdateVisiable();
  void UpdateCurrentChapterStatus();
  void Tick();

  // Moving the view.
  void GotoCurrent();
  void GotoCurrentLevel(int32_t activeLevel, bool addOffset);
  void GotoLevel(int32_t internalId, bool addOffset);
  void GotoChapter(int32_t chapter, Delegate<void()> then);
  void DisplayHint(int32_t internalId);

  void OnLastClick();
  void OnNextClick();
  void OnLocateSpecial();
  void OnCloseClick();

  Ref<engine::SceneObject> _levelRoot;
  Ref<engine::SceneObject> _bonusRoot;
  Ref<engine::Text> _chapterText;
  Ref<engine::Button> _closeBtn;
  Ref<engine::Button> _buttonLast;
  Ref<engine::SceneObject> _lastTag;
  Ref<engine::Button> _buttonNext;
  Ref<engine::Image> _nextEffect;
  Ref<engine::Image> _nextLock;
  Ref<engine::SceneObject> _nextTag;
  Ref<engine::Button> _locateBtn;
  Ref<engine::Text> _locateTimeTxt;
  std::vector<Ref<CityPVELevelCell>> _allLevels;  // hidden ones at the end are used again
  // The first `_levelCount` cells belong to the shown chapter; loops over the cells in use must
  // stop there.
  size_t _levelCount = 0;
  Ref<CityPVEChestCell> _bonus;
};
REGISTER_WINDOW(CityPVEUIMediator);

namespace {

CityPVEModule& Expedition() {
  return ModuleRefer::CityPVEModule();
}

CityPVEModule::RuntimeInfo& Info() {
  return Expedition().CurrentInfo();
}

// Null when the record has not arrived or names a level that the config does not have. Callers
// have to check.
const CityPveMainConfigCell* CurrentLevel() {
  return Info().currentData ? ConfigRefer::CityPveMainConfig().Find(Info().currentData->i_main) : nullptr;
}

CityPVECamera* Camera() {
  const CityPVEScene* scene = SceneRefer::CityPVEScene();
  return scene ? scene->MainCamera() : nullptr;
}

void LookAt(engine::Vector3 place) {
  if (CityPVECamera* camera = Camera()) {
    camera->LookAt(place);
  }
}

}  // namespace

void CityPVEUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain().Scene("CityPVEScene");
  Pane all = window.Stack().Grow();
  all.Slot(BIND(_levelRoot, "p_level_root")).Grow();
  all.Slot(BIND(_bonusRoot, "p_bonus_root")).Grow();
  Pane title =
      all.Column().On("sp_hud_bar").Size(420, 78).At(Edge::Top, {0, 8}).Light().Centered().Spacing(0);
  title.Text("id_uppercase_checkpoint_trials").Name("p_full_screen_title_text").Large();
  title.Text(BIND(_chapterText, "p_text_chapter")).Small();
  // Beside a notch the button of this name moves to 60 right of its parent's middle: there it is already.
  constexpr float Button = 56, Width = Button + 2 * 60;
  // The button sits at the right edge of a parent 176 wide: 88 to the edge less half the button,
  // 28, puts its middle 60 right of the parent's.
  Pane corner = all.Stack().Size(Width, Button).At(Edge::TopRight, {12, 12});
  Pane close = corner.Stack()
                   .Size(Width, Button)
                   .At(Edge::Middle, {})
                   .Stack(BIND(_closeBtn, "p_comp_btn_close_full_screen"));
  close.OnClick(&Self::OnCloseClick).Size(Button, Button).At(Edge::Right, {});
  close.Image("sp_icon_close").Size(Button, Button).At(Edge::Middle, {});

  Pane last =
      all.Stack(BIND(_buttonLast, "p_btn_last")).On("sp_btn_round").Size(84, 84).At(Edge::Left, {14, 0});
  last.OnClick(&Self::OnLastClick);
  last.Image("sp_sign_left").Size(44, 44).At(Edge::Middle, {});
  last.Badge(BIND(_lastTag, "p_tag_last_unclaimed"));
  Pane next =
      all.Stack(BIND(_buttonNext, "p_btn_next")).On("sp_btn_round").Size(84, 84).At(Edge::Right, {14, 0});
  next.OnClick(&Self::OnNextClick);
  next.Image(BIND(_nextEffect, "p_vfx"), "sp_ring").Size(96, 96).At(Edge::Middle, {});
  next.Image("sp_sign_right").Size(44, 44).At(Edge::Middle, {});
  next.Image(BIND(_nextLock, "p_next_locked"), "sp_lock_mark").Size(34, 34).At(Edge::BottomRight, {0, 0});
  next.Badge(BIND(_nextTag, "p_tag_next_unclaimed"));

  Pane locate = all.Stack(BIND(_locateBtn, "p_btn_locate")).Size(150, 112).At(Edge::BottomRight, {14, 14});
  locate.OnClick(&Self::OnLocateSpecial);
  locate.Image("sp_icon_pve_city_specific_missions").Size(84, 84).At(Edge::Top, {});
  locate.Row()
      .On("sp_hud_bar")
      .Size(150, 32)
      .At(Edge::Bottom, {})
      .Light()
      .Centered()
      .Text(BIND(_locateTimeTxt, "p_value_time"))
      .Bold();
}

void CityPVEUIMediator::OnOpen() {
  _closeBtn->onClick.Clear();  // what all windows have would close this one before the clouds lie over it
  _closeBtn->onClick.Add(Weakly<>(this, [this] {
    // The button's handlers have just been cleared, so this one raises the click event itself.
    RaiseEvent(UIButtonClickEvent());
    OnCloseClick();
  }));
  // Hidden until the record is there. UpdateAllStatus then decides on the two arrows, and Tick on
  // the button that leads to the special level.
  for (const auto& button : {_buttonLast, _buttonNext, _locateBtn}) {
    SetVisible(button, false);
  }
  // Without a record or a selected chapter the title starts with chapter 1.
  ShowChapter(Info().currentData && Info().selectedChapter != 0 ? Info().selectedChapter : 1);
  Listen().Event(EventConstant::CITY_PVE_DATA_READY, &Self::OnDataReday);
  Listen().Event(EventConstant::CITY_PVE_VIEW_CHANGED, &Self::UpdateVisiable);
  Listen().Event(EventConstant::CITY_PVE_CHAPTER_STATUS_UPDATED, &Self::UpdateCurrentChapterStatus);
  // Which cell is special is settled when the cells are filled, so a new special level means
  // filling them again.
  Listen().Event(EventConstant::CITY_PVE_SPECIAL_LEVEL_READY, &Self::InitIcons);
  Listen().Event(EventConstant::CITY_PVE_SCENE_READY, &Self::OnCityPveSceneLoaded);
  Listen().Event<UIMediatorPreOpenEvent>([](const UIMediatorPreOpenEvent& event) {
    if (event.UI_Type != UIMediatorType::TopMostHud) {  // where notices are, which cover nothing
      ModuleRefer::GuideModule().DeattachHint();
    }
  });
  Listen().EverySecond(&Self::Tick);
}

void CityPVEUIMediator::OnClose() {
  // Empty functions replace those set in OnCityPveSceneLoaded, so the module does not keep calls
  // into a closed window.
  Expedition().SetPVEGotoFunc({});
  Expedition().SetDisplayHintFunc({});
}

// The jumps are handed over only when the scene has announced its map, since they need its camera
// and its places.
void CityPVEUIMediator::OnCityPveSceneLoaded() {
  Expedition().SetPVEGotoFunc(Weakly<int32_t>(this, [this](int32_t level) { GotoLevel(level, false); }));
  Expedition().SetDisplayHintFunc(Weakly<int32_t>(this, &Self::DisplayHint));
}

void CityPVEUIMediator::OnDataReday() {
  // Has to come before the view moves: it sets the chapter's background, and with it the places
  // that GotoCurrent asks for.
  UpdateAllStatus();
  GotoCurrent();
  // The flag is cleared as it is read, so one battle's result is shown once even if the record is
  // announced again.
  if (std::exchange(Expedition().ResultData().needDisplay, false)) {
    StartRoutine(ShowResult());
  }
}

engine::Routine CityPVEUIMediator::ShowResult() {
  // The view moves at once, while clouds may still cover it; the result's window waits until they
  // are gone.
  GotoLevel(Expedition().ResultData().attackLevel, true);
  co_await CloudUtils::WaitUntilGone();
  const auto [window, parameter] = Expedition().ResultWindow();
  UIManager::Instance().Open(window, parameter);
}

void CityPVEUIMediator::UpdateAllStatus() {
  const int32_t chapter = Info().selectedChapter;
  ShowChapter(chapter);
  const CityPveMainConfigCell* current = CurrentLevel();
  // Without a current level only the title has changed; the arrows, cells and tags are left alone.
  if (current == nullptr) {
    return;
  }
  if (const CityPVEScene* scene = SceneRefer::CityPVEScene(); scene && scene->CityPVEMediator()) {
    // This must precede InitIcons: it hands the module the places of this chapter's look, and each
    // cell reads its place from there in Show. In the other order the cells would stand on the
    // places of the look before.
    scene->CityPVEMediator()->SetBackGround(chapter);
  }
  InitIcons();
  SetVisible(_buttonLast, chapter > 1);
  // The arrow goes by the highest chapter there is, not by the player's progress; the lock and
  // OnNextClick deal with the latter.
  SetVisible(_buttonNext, chapter < Expedition().GetMaxChapterNum());
  // With the current level in chapter 3, the arrow is open while chapter 2 is shown and locked
  // while chapter 3 is.
  SetVisible(_nextLock, chapter >= CityPVEModule::ChapterOf(*current));
  // Glows while the player has reached a chapter that he has not yet looked at. GotoChapter raises
  // `lastChapter`, which ends the glow.
  SetVisible(_nextEffect, Info().lastChapter < Info().curChapterNum);
  UpdateTags();
}

/// Which way the chests lie that wait to be claimed.
void CityPVEUIMediator::UpdateTags() {
  bool isBefore = false;
  bool isAfter = false;
  // Needs a record, so callers check for one first. With chapter 3 shown and chests waiting in 1
  // and 5, both arrows get a tag. A chest of chapter 3 itself gives none, as its own cell glows on
  // the map.
  for (const auto& [chapterId, state] : Info().currentData->chapter_chest_list) {
    // Entries that are already claimed, or whose chapter is not in the config, become null here
    // and count for neither side.
    const auto* chapter = state == 0 ? ConfigRefer::CityPveChapterConfig().Find(chapterId) : nullptr;
    isBefore |= chapter && chapter->ChapterNumber < Info().selectedChapter;
    isAfter |= chapter && chapter->ChapterNumber > Info().selectedChapter;
  }
  SetVisible(_lastTag, isBefore);
  SetVisible(_nextTag, isAfter);
}

void CityPVEUIMediator::InitIcons() {
  // Once the time is up no level is special, even if the module still names one.
  const CityPveMainConfigCell* special =
      Expedition().GetSpecialLeftTime() > 0 ? Expedition().GetSpecialPriorityCell() : nullptr;
  const auto* levels = ConfigRefer::CityPveMainConfig().GetChapterAllLevels(Info().selectedChapter);
  const CityPveMainConfigCell* last = nullptr;
  _levelCount = 0;
  // A chapter without levels is an empty map here, which hides all cells and the chest.
  for (const auto& [number, level] : levels ? *levels : CityPveMainConfig::Levels()) {
    // Cells are created only when there are too few. With 10 created and 8 levels in the chapter,
    // 8 are filled and the last 2 are switched off below.
    if (_levelCount == _allLevels.size()) {
      _allLevels.emplace_back(UIComponentHelper::CreateChildren<CityPVELevelCell>(
          PrefabPathConstant::CHILD_PVE_CITY_STATUS, _levelRoot->Place()));
    }
    const auto& cell = _allLevels[_levelCount++];
    // Switched on before Show, because Show places the cell and may switch it off again when its
    // place is outside the view.
    cell->Object().SetActive(true);
    cell->Show({.configCell = level, .isSpecial = level == special});
    last = level;
  }
  for (size_t i = _levelCount; i < _allLevels.size(); ++i) {
    _allLevels[i]->Object().SetActive(false);
  }
  // One chest serves all chapters; it is created the first time and then just given another last
  // level.
  if (!_bonus) {
    _bonus = UIComponentHelper::CreateChildren<CityPVEChestCell>(PrefabPathConstant::CHILD_PVE_CITY_CHEST,
                                                                 _bonusRoot->Place());
  }
  SetVisible(_bonus, last != nullptr);
  if (last != nullptr) {
    _bonus->Show(*last);
  }
}

void CityPVEUIMediator::UpdateVisiable() {
  // Stops at `_levelCount` for a reason: UpdatePosition switches a cell on when its place is in
  // view, which would bring back leftovers from a longer chapter.
  for (size_t i = 0; i < _levelCount; ++i) {
    _allLevels[i]->UpdatePosition();
  }
  if (_bonus) {
    _bonus->UpdatePosition();
  }
}

void CityPVEUIMediator::UpdateCurrentChapterStatus() {
  // The same cells stay on the same places; only their status is read again. Use InitIcons when
  // the levels themselves change.
  for (size_t i = 0; i < _levelCount; ++i) {
    _allLevels[i]->UpdateStatus();
  }
  if (_bonus) {
    _bonus->UpdateStatus();
  }
  // UpdateTags reads the record without asking whether it is there.
  if (Info().currentData) {
    UpdateTags();
  }
}

void CityPVEUIMediator::Tick() {
  const int64_t left = Expedition().GetSpecialLeftTime();
  const CityPveMainConfigCell* special = left > 0 ? Expedition().GetSpecialPriorityCell() : nullptr;
  // When the special level is in the shown chapter its own cell counts the time down, so the extra
  // button appears only for another chapter.
  const bool isElsewhere = special && CityPVEModule::ChapterOf(*special) != Info().selectedChapter;
  SetVisible(_locateBtn, isElsewhere);
  if (isElsewhere) {
    _locateTimeTxt->SetText(ExpeditionCountdown::Text(left));
  }
  for (size_t i = 0; i < _levelCount; ++i) {
    _allLevels[i]->SecondTick();
  }
}

// ---- Moving the view ----

void CityPVEUIMediator::GotoCurrent() {
  const CityPveMainConfigCell* current = CurrentLevel();
  if (current == nullptr) {
    return;
  }
  // In the chapter of the current level the view goes to that level. In an earlier chapter it goes
  // to the last place, where the player left it. In a later one it stays put.
  if (Info().selectedChapter == CityPVEModule::ChapterOf(*current)) {
    GotoCurrentLevel(current->Priority, true);
  } else if (Info().selectedChapter < CityPVEModule::ChapterOf(*current)) {
    LookAt(Expedition().GetLevelPoint(CityPVEModule::LevelsInChapter));
  }
}

void CityPVEUIMediator::GotoCurrentLevel(int32_t activeLevel, bool addOffset) {
  // GotoLevel asks for the level after its own, so the last level would point one past the end;
  // the smaller number keeps it on the last place.
  engine::Vector3 place = Expedition().GetLevelPoint(std::min(activeLevel, CityPVEModule::LevelsInChapter));
  if (const CityPVECamera* camera = Camera(); camera && addOffset) {
    // Aims a tenth of the view's width further along x: with a view 20 wide, the camera looks 2
    // beyond the level.
    place.x += camera->GetViewport().width / 10;
  }
  LookAt(place);
}

void CityPVEUIMediator::GotoLevel(int32_t internalId, bool addOffset) {
  const auto* level = ConfigRefer::CityPveMainConfig().Find(internalId);
  // A level that the config does not know is answered like a locked one.
  if (level == nullptr || Expedition().GetStatus(*level) == CityPVEModule::LevelStatus::Locked) {
    Toast("toast_mission_chapter_not_unlocked");
  } else if (CityPVEModule::ChapterOf(*level) == Info().selectedChapter) {
    // Within the shown chapter the view goes to the next level: for the level with Priority 3 it
    // aims at place 4. In another chapter it goes to the level's own place.
    GotoCurrentLevel(level->Priority + 1, addOffset);
  } else {
    // The place is looked up inside the function, not before, because the other chapter's places
    // are only set during the change.
    GotoChapter(CityPVEModule::ChapterOf(*level),
                [number = level->Priority] { LookAt(Expedition().GetLevelPoint(number)); });
  }
}

/// Behind clouds, unless they are there already.
void CityPVEUIMediator::GotoChapter(int32_t chapter, Delegate<void()> then) {
  const auto change = Weakly(this, [this, chapter, then] {
    // The order matters: UpdateAllStatus reads the selected chapter and sets its places, and
    // `then` moves the view to one of them.
    Info().selectedChapter = chapter;
    // Paging back does not lower it: going from chapter 4 to 2 leaves 4, so the next arrow does
    // not glow again for chapters already seen.
    Info().lastChapter = std::max(Info().lastChapter, chapter);
    UpdateAllStatus();
    then();
    // Brings the button for the special level in line with the new chapter without waiting for the
    // next second.
    Tick();
  });
  // Clouds that are already there were laid by someone else, so the change happens at once and
  // they are not lifted here.
  if (UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) {
    change();
    return;
  }
  CloudUtils::Instance()
      .OnCoverDone([change] {
        // The chapter changes only when the cover is complete, so the player does not see the
        // switch.
        change();
        CloudUtils::Uncover({});
      })
      .Play();
}

void CityPVEUIMediator::DisplayHint(int32_t internalId) {
  const auto* level = ConfigRefer::CityPveMainConfig().Find(internalId);
  // Priority counts from 1 and the cells from 0, so level 3 is cell 2. The check keeps the index
  // inside the list, also while no cells have been created.
  if (level && level->Priority >= 1 && level->Priority <= std::ssize(_allLevels)) {
    ModuleRefer::GuideModule().AttachUIHint(
        *_allLevels[static_cast<size_t>(level->Priority - 1)]->GetHintParent(), GuideMode::Right, true);
  }
}

void CityPVEUIMediator::OnLastClick() {
  // Also guards against a second click during the clouds: the selected chapter may be 1 by then.
  if (Info().selectedChapter > 1) {
    GotoChapter(Info().selectedChapter - 1, Weakly(this, &Self::GotoCurrent));
  }
}

void CityPVEUIMediator::OnNextClick() {
  // The arrow can be visible for a chapter that exists but has not been reached; the click is then
  // answered with a notice.
  if (Info().selectedChapter < Info().curChapterNum) {
    GotoChapter(Info().selectedChapter + 1, Weakly(this, &Self::GotoCurrent));
  } else {
    Toast("toast_mission_chapter_not_unlocked");
  }
}

void CityPVEUIMediator::OnLocateSpecial() {
  if (const CityPveMainConfigCell* level = Expedition().GetSpecialPriorityCell()) {
    GotoLevel(level->InternalId, true);
    // Hidden right away; Tick shows it again if the special level is still in another chapter.
    SetVisible(_locateBtn, false);
  }
}

void CityPVEUIMediator::OnCloseClick() {
  // Tells ExitScene to destroy the map instead of hiding it for a return.
  Expedition().NeedDestroyScene = true;
  Info().needDisplayGuide = false;  // he has seen the treasure on the map
  GotoUtils::GotoCity();
}
