// Which marker each trade post, mini wonder and super mine gets, with its colour and label.
#include "game/features/kingdom/mini_map/mini_map_plotters.h"

#include "data/config/map.h"
#include "data/config/trading.h"
#include "data/db/alliance.h"
#include "data/db/trade.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/super_mine/super_mine_module.h"
#include "game/features/kingdom/grid/kingdom_spiral.h"
#include "game/features/kingdom/mini_map/mini_map_markers.h"
#include "util/localization/i18n.h"

// Draws the places of one kingdom that come from configuration or from the mine module. Initialize
// fixes the kingdom and calls the PlotAll of the concrete plotter, which picks a template, colour
// and label for each place and creates its marker through Plot. Created markers are kept until
// Release, which has to run before the next Initialize, since drawing only adds. Mini wonders also
// tint map areas in their winners' colours, and Release undoes that too.
REGISTER_COMPONENT(MiniMapTradePost);
REGISTER_COMPONENT(MiniMapMiniWonder);
REGISTER_COMPONENT(MiniMapSuperMine);

namespace {

constexpr engine::Color MarkerGreen{0, 1, 0};
constexpr engine::Color MarkerRed{1, 0, 0};
constexpr engine::Color MarkerYellow{1, 0.9215686f, 0.015686275f};

// An alliance's colour is its place in the order in which PaintArea first meets it, not something
// tied to its id.
constexpr engine::Color32 miniColors[] = {{249, 167, 42},  {167, 202, 56}, {178, 43, 23},  {63, 207, 231},
                                          {252, 234, 106}, {56, 96, 183},  {128, 91, 187}, {191, 225, 224},
                                          {255, 255, 255}, {255, 255, 255}};

void Dress(engine::SceneObject* marker, engine::Color color, const std::string& label) {
  // Plot gives null when the template isn't set, and callers pass that straight on.
  if (!marker) return;
  if (auto* picture = marker->GetInChildren<engine::SpriteRenderer>(true)) picture->SetColor(color);
  if (auto* mark = marker->Get<MiniMapLandMark>()) mark->SetText(label);
}

}  // namespace

void MiniMapPlotter::Describe(engine::ComponentDescription<MiniMapPlotter>& type) {
  type.Field("template", &MiniMapPlotter::_template);
  type.Field("lockedTemplate", &MiniMapPlotter::_lockedTemplate);
}

void MiniMapPlotter::Initialize(int32_t kingdomX, int32_t kingdomY) {
  // Set before PlotAll, because the database lookups and the markers' locations both use it.
  _kid = HelixArrayCalaculater::GetIndex(kingdomX, kingdomY);
  PlotAll();
}

void MiniMapPlotter::Release() {
  for (const auto& marker : std::exchange(_allCreated, {})) engine::DestroyNow(marker);
}

engine::SceneObject* MiniMapPlotter::Plot(const Ref<engine::SceneObject>& model, int32_t tileX,
                                          int32_t tileY) {
  if (!model) return nullptr;
  // Every plotted place counts as a TradeHub, so a tap on a marker at (100, 200) selects (101,
  // 201).
  return _allCreated
      .emplace_back(&PlaceMiniMapMarker(*model, Place(), TileType::TradeHub, {_kid, tileX, tileY}))
      .Get();
}

void MiniMapTradePost::PlotAll() {
  for (const auto* post : ConfigRefer::TradingPostConfigConfig().Rows()) {
    const auto state = DBRefer::TradeDatabase().FindCell(_kid, post->InternalId);
    // A post without a row in the database counts as locked, just like one whose unlock is 0.
    Plot(state && state->unlock != 0 ? _template : _lockedTemplate, post->CoordinateX, post->CoordinateY);
  }
}

void MiniMapSuperMine::PlotAll() {
  const SuperMineModule::Mines* mines = ModuleRefer::SuperMineModule().GetKingdomMines(_kid);
  if (!mines) return;
  for (const auto& [tile, mine] : *mines) {
    const SuperMineStatus status = mine->status();
    Dress(Plot(_template, mine->x(), mine->y()),
          status == SuperMineStatus::AllianceOccupy ? MarkerGreen
          : status == SuperMineStatus::OthersOccupy ? MarkerRed
                                                    : MarkerYellow,
          mine->GetMineLevel());
  }
}

void MiniMapMiniWonder::Describe(engine::ComponentDescription<MiniMapMiniWonder>& type) {
  // Brings in the two template fields of the base, which PlotAll needs.
  type.Base<MiniMapPlotter>();
  type.Field("areas", &MiniMapMiniWonder::_miniWonderSprites);
}

void MiniMapMiniWonder::PlotAll() {
  using enum MiniWonderDatabaseCell::EnumState;
  size_t index = 0;
  for (const auto* site : ConfigRefer::MiniWonderConfigConfig().Rows()) {
    const auto wonder = DBRefer::MiniWonderDatabase().FindCell(_kid, site->InternalId);
    const std::string label = wonder ? GetDisplayName(*wonder) : "";
    Dress(Plot(_lockedTemplate, site->CoordinateX, site->CoordinateY),
          wonder && wonder->state == fighting ? MarkerRed : MarkerGreen, label);
    // A label that isn't empty also proves that there is a row, so wonder can be read here without
    // another test.
    if (!label.empty() && wonder->state == protecte && wonder->win_alliance_id != 0) {
      PaintArea(index, wonder->win_alliance_id);
    }
    // Counts every configured site, painted or not, because areas are matched to sites by position
    // alone. The order of the area sprites therefore has to follow the order of the configuration
    // rows.
    ++index;
  }
}

void MiniMapMiniWonder::PaintArea(size_t index, int64_t allianceId) {
  const auto areas = _miniWonderSprites->GetAllInChildren<engine::SpriteRenderer>(true);
  // An alliance not yet in the list gets the position just past its end, which is the next free
  // colour. With 7 and 9 listed, 9 gives 1, while a new alliance 4 gives 2 and is then added. Once
  // all ten colours are taken, further alliances leave their areas unpainted.
  const auto color = static_cast<size_t>(std::ranges::find(_colorIndex, allianceId) - _colorIndex.begin());
  if (index >= areas.size() || color >= std::size(miniColors)) return;
  if (color == _colorIndex.size()) _colorIndex.push_back(allianceId);
  // The area's own colour is saved before it is painted over. Painting twice without a Release
  // between would save the first paint as the area's own.
  _ownColors.emplace_back(areas[index], areas[index]->GetColor());
  areas[index]->SetColor(miniColors[color]);
}

/// The slice goes on to another kingdom, whose areas other alliances hold.
void MiniMapMiniWonder::Release() {
  MiniMapPlotter::Release();
  // The next kingdom starts again from the first colour.
  _colorIndex.clear();
  for (const auto& [area, color] : std::exchange(_ownColors, {})) area->SetColor(color);
}

std::string MiniMapMiniWonder::GetDisplayName(const MiniWonderDatabaseCell& wonder) {
  using enum MiniWonderDatabaseCell::EnumState;
  if (wonder.state == fighting) {
    const auto owner = wonder.OwnerUserInfo();
    return owner ? owner->FullNameWithAllianceAcronym() : "";
  }
  if (wonder.state != protecte) return "";
  const auto alliance = DBRefer::AllianceDatabase().FindCell(wonder.win_alliance_id);
  // Without an alliance row, a wonder that some player has won still gets a text, and with it a
  // label that isn't empty.
  if (!alliance) return wonder.win_uid != 0 ? Utils::I18N("id_none") : "";
  const auto winner = wonder.WinerUserInfo();
  if (!winner) return "";
  // A winner who has since changed alliance is not named: if alliance 7 won and he is now in 9,
  // the label shows alliance 7.
  return winner->alliance_id == wonder.win_alliance_id ? winner->FullNameWithAllianceAcronym()
                                                       : alliance->NameWithAcronym();
}
