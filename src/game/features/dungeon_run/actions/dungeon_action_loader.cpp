// Reads each record once.
#include "game/features/dungeon_run/actions/dungeon_action_loader.h"

#include "framework/assets/asset_manager.h"
#include "framework/core/n_logger.h"

// Builds the common records in code and decodes the others from text assets on demand, keeping
// them by name. Only the hit is put on layer 1, the rest on layer 0.
DungeonActionLoader::DungeonActionLoader() {
  const auto state = [](const char* name, int32_t layer = 0) {
    return std::make_shared<const GameSkill>(GameSkill{.Take = name, .Layer = layer});
  };
  _skillIdle = state("idle");
  _skillRun = state("run");
  _skillDeath = state("fail");
  _hit = state("hit", 1);
  _dizzy = state("dizzy");
}

DungeonActionLoader::Record DungeonActionLoader::LoadGameSkill(const std::string& action_json) {
  if (action_json.empty()) {
    NLogger::Error("LoadGameSkill错误: action_json == null");  // an error of LoadGameSkill
    return nullptr;
  }
  // The lookup adds a null entry for a new name. If decoding fails it stays null, so the next call
  // tries to load again.
  Record& record = _gameSkillCache[action_json];
  if (!record) {
    record = GameSkillHelper::Decode(AssetManager::Instance().LoadText(action_json));
    NLogger::Assert(record != nullptr, "加载技能数据错误: {0}", action_json);  // a skill's data can't be read
  }
  return record;
}
