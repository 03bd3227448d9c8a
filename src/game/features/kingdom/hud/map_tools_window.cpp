// The buttons at the left of the kingdom map: bookmarks, search, the intelligence post and the throne.
#include "data/db/city.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/parameters.h"
#include "game/ui/kit.h"

// Puts four buttons on the kingdom scene's HUD layer and sends each tap to its window. Describe
// builds the buttons and binds the intelligence one, whose visibility OnOpen sets at the start and
// OnCityChanged works out again later. Bookmarks and throne open their windows by type; search and
// intelligence go through OpenForGuide, which also raises an event with the button's name.
class HudLowerLeftKingdomMediator : public Window<> {
 public:
  using Self = HudLowerLeftKingdomMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnCityChanged(const std::shared_ptr<CityDatabaseCell>& city);
  void ShowIntelligenceButton() {
    SetVisible(_intelligenceButton, IntelligenceModule::IsIntelligenceActive());
  }

  void OnBookmarkClicked() { Open<BookmarkUIMediator>(); }
  void OnQuickSearchClicked() { OpenForGuide("p_btn_quick_search", UINameConstant::QuickSearchUIMediator); }
  void OnIntelligenceClicked() {
    OpenForGuide("p_btn_intelligence_station", UINameConstant::IntelligenceMapListUIMediator);
  }
  // The window gets the player's own kingdom, whichever one the map shows at the time.
  void OnThroneClicked() { Open<HeadquarterLobbyUIMediator>({.kid = ModuleRefer::PlayerModule().Kid()}); }
  /// The guide may be waiting for that button.
  static void OpenForGuide(const char* button, const char* window);

  Ref<engine::SceneObject> _intelligenceButton;
};
REGISTER_WINDOW(HudLowerLeftKingdomMediator);

void HudLowerLeftKingdomMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Scene("KingdomScene");
  Pane tools = window.Row().Spacing(0).At(Edge::BottomLeft, {8, 74});
  // The kind goes into two names: "quick_search" gives p_btn_quick_search and p_text_quick_search.
  // The click handlers and the binding below spell such names out, so a renamed kind has to be
  // changed there too.
  const auto add = [&tools](const std::string& kind, const char* icon, const char* caption,
                            OwnerMethod<> onClick) {
    Pane tool = EntryLook::Button(tools, {}, onClick).Name("p_btn_" + kind);
    tool.Image(icon).Size(74, 74).At(Edge::Top, {0, 0});
    EntryLook::Caption(tool, {}, caption).Name("p_text_" + kind);
    return tool;
  };
  add("bookmark", "sp_hud_map_bookmarks", "id_bookmarks", &Self::OnBookmarkClicked);
  add("quick_search", "sp_hud_map_search", "id_search", &Self::OnQuickSearchClicked);
  add("throne_hq", "sp_hud_map_throne", "id_throne_hq", &Self::OnThroneClicked);
  add("intelligence_station", "sp_hud_map_intelligence", "id_intel_post", &Self::OnIntelligenceClicked)
      .Also(BIND(_intelligenceButton, "p_btn_intelligence_station"));
}

void HudLowerLeftKingdomMediator::OnOpen() {
  // Later changes come through the listener, but the state at opening has to be read here.
  ShowIntelligenceButton();
  Listen().On(DBRefer::CityDatabase().OnChanged, &Self::OnCityChanged);
}

void HudLowerLeftKingdomMediator::OnCityChanged(const std::shared_ptr<CityDatabaseCell>& city) {
  // Rows of other players' cities come through the same event and don't touch this button.
  if (city->uid == ModuleRefer::PlayerModule().Uid()) ShowIntelligenceButton();
}

void HudLowerLeftKingdomMediator::OpenForGuide(const char* button, const char* window) {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::HudLowerLeftKingdomMediator, button));
  UIManager::Instance().Open(window);
}
