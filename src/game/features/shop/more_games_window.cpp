// MoreGameUIMediator: the publisher's other games.
#include "data/config/gifts.h"
#include "data/config/platform.h"
#include "engine/system/application.h"
#include "framework/core/app_info_manager.h"
#include "game/ui/kit.h"
#include "util/localization/localization.h"

namespace {

/// The channel's games for the player's language, or else its general ones.
const PlayMoreGroupConfigCell* GroupOfGames() {
  const auto* channel =
      ConfigRefer::ApplicationEnvironmentIdConfig().Find(AppInfoManager::Instance().Channel());
  if (channel == nullptr) {
    return nullptr;
  }
  const auto* language = ConfigRefer::LanguageConfig().Find(Localization::Instance().CurrentLanguage());
  const int32_t* id = language ? channel->PlayMore.Find(language->InternalId) : nullptr;
  const auto* group = id ? ConfigRefer::PlayMoreGroupConfig().Find(*id) : nullptr;
  return group ? group : ConfigRefer::PlayMoreGroupConfig().Find(channel->PlayMoreGeneral);
}

std::vector<const PlayMoreConfigCell*> GetPlatformCellList() {
  const PlayMoreGroupConfigCell* group = GroupOfGames();
  std::vector<const PlayMoreConfigCell*> games;
  for (const int32_t id : group ? group->PlayMoreConnection : std::vector<int32_t>()) {
    if (const auto* game = ConfigRefer::PlayMoreConfig().Find(id)) {
      games.push_back(game);
    }
  }
  return games;
}

}  // namespace

class MoreGameItem : public ListCell<PlayMoreConfigCell> {
 public:
  using Self = MoreGameItem;

  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 156).CardRow().Grow();
    row.Image(BIND(_banner)).Size(264, 132);
    row.Paragraph(BIND(_description)).Lines(3);
    row.Button("id_uppercase_go_play", &Self::OnPlayClick).Green();
  }

 private:
  void OnFeed(const PlayMoreConfigCell& game) override {
    ShowSprite(_banner, game.Banner);
    _description->SetText(Utils::I18N(game.Description));
  }
  void OnPlayClick() { engine::Application::OpenUrl(Item().WebLink); }

  Ref<engine::Image> _banner;
  Ref<engine::Text> _description;
};

REGISTER_PART(MoreGameItem);

class MoreGameUIMediator : public Window<> {
 public:
  using Self = MoreGameUIMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Dialog("id_uppercase_more_games");
    window.List<MoreGameItem>(BIND(_table)).Empty("more_games_none");
  }

 private:
  void OnOpen() override { _table->SetItems(GetPlatformCellList()); }

  Ref<TableView> _table;
};

REGISTER_WINDOW(MoreGameUIMediator);
