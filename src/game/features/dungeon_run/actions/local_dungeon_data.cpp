// Reads the looks of the dungeon's fights.
#include "game/features/dungeon_run/actions/local_dungeon_data.h"

#include "data/config/beast.h"
#include "game/features/battle/row_table.h"

// Loads the five tables of the dungeon's looks from text assets and hands out their rows.
// LoadLocalDungeonData has each manager read its own table through ReadRows. Beast, buff and skill
// rows are stored by key, and an empty read leaves them alone; effect and target rows stay plain
// lists that each read replaces, and RowsOf picks those of one fighter when asked.
void LocalDungeonBeastData::ReadJson(const Json& token) {
  READ_MEMBER(beast_id);
  READ_MEMBER(scale);
  READ_MEMBER(death_sfx);
}

void LocalDungeonBuffData::ReadJson(const Json& token) {
  READ_MEMBER(buff_id);
  READ_MEMBER(point);
  READ_MEMBER(scale);
  READ_MEMBER(material);
  READ_MEMBER(prefab);
}

void LocalDungeonEffectData::ReadJson(const Json& token) {
  READ_MEMBER(effect_id);
  READ_MEMBER(monster_id);
  READ_MEMBER(root);
  READ_MEMBER(attach_position);
  READ_MEMBER(attch_rotation);
  READ_MEMBER(is_hit);
  READ_MEMBER(is_shock);
  READ_MEMBER(summon_position);
  READ_MEMBER(point);
  READ_MEMBER(prefab);
  READ_MEMBER(sfx);
}

void LocalDungeonTargetData::ReadJson(const Json& token) {
  READ_MEMBER(target_id);
  READ_MEMBER(monster_id);
  READ_MEMBER(action_json);
  READ_MEMBER(direction);
  READ_MEMBER(start_point);
  READ_MEMBER(target_point);
  READ_MEMBER(move_target);
  READ_MEMBER(prefab);
  READ_MEMBER(type);
  READ_MEMBER(velocity);
  READ_MEMBER(acceleration);
  READ_MEMBER(height);
  READ_MEMBER(duration);
  READ_MEMBER(sfx);
}

void LocalDungeonSKillData::ReadJson(const Json& token) {
  READ_MEMBER(monster_id);
  READ_MEMBER(root);
  READ_MEMBER(prefab);
  READ_MEMBER(is_attack);
  READ_MEMBER(hit_delay);
  READ_MEMBER(hit_action);
}

namespace {

template <class Row>
std::vector<Row> ReadRows(const char* path) {
  return DataUtils::FromJson<std::vector<Row>>(AssetManager::Instance().LoadText(path));
}

/// Keeps the old rows when there are no new ones.
template <class Row>
void ReplaceRows(OrderedMap<std::string, Row>& cache, std::string Row::*key, const char* path) {
  const std::vector<Row> rows = ReadRows<Row>(path);
  if (rows.empty()) {
    return;
  }
  // GetData hands out pointers into this map, so none of them may be kept across a reload.
  cache.clear();
  for (const Row& row : rows) {
    cache[row.*key] = row;
  }
}

// Rows of the fighter and rows for all share one map, and the later row wins. If a fighter's own
// row for an effect is followed by an "all" row for the same effect, the general one replaces it,
// so general rows must stand first in the asset.
template <class Row>
OrderedMap<std::string, Row> RowsOf(const std::string& fighter, const std::vector<Row>& rows,
                                    std::string Row::*key) {
  OrderedMap<std::string, Row> own;
  for (const Row& row : rows) {
    if (row.monster_id == fighter || row.monster_id == LocalDungeonData::ALL) {
      own[row.*key] = row;
    }
  }
  return own;
}

}  // namespace

void LocalDungeonBeastDataManager::LoadConfigs() {
  ReplaceRows(_cache, &LocalDungeonBeastData::beast_id, PATH);
}

void LocalDungeonBuffDataManager::LoadConfigs() {
  ReplaceRows(_cache, &LocalDungeonBuffData::buff_id, PATH);
}

void LocalDungeonEffectDataManager::LoadConfigs() {
  _cache = ReadRows<LocalDungeonEffectData>(PATH);
}

// Walks the whole list and builds a new map with each call. The rows in it are copies, so a later
// reload doesn't touch them.
OrderedMap<std::string, LocalDungeonEffectData> LocalDungeonEffectDataManager::GetData(
    const std::string& monster_id) const {
  return RowsOf(monster_id, _cache, &LocalDungeonEffectData::effect_id);
}

void LocalDungeonTargetDataManager::LoadConfigs() {
  _cache = ReadRows<LocalDungeonTargetData>(PATH);
}

OrderedMap<std::string, LocalDungeonTargetData> LocalDungeonTargetDataManager::GetData(
    const std::string& monster_id) const {
  return RowsOf(monster_id, _cache, &LocalDungeonTargetData::target_id);
}

// Does the work of ReplaceRows by hand, because the key is the beast's internal id, which the row
// itself doesn't hold.
void LocalDungeonSkillDataManager::LoadConfigs() {
  const auto rows = ReadRows<LocalDungeonSKillData>(PATH);
  if (rows.empty()) {
    return;
  }
  _cache.clear();
  for (const LocalDungeonSKillData& row : rows) {
    // Rows whose beast isn't in the config are dropped without a word. If none is known, the cache
    // ends up empty, as it has been cleared by now.
    if (const auto* beast = ConfigRefer::BeastConfig().Find(row.monster_id)) {
      _cache[beast->InternalId] = row;
    }
  }
}

// BeastConfig must be filled before this runs, since the skill rows are matched against it. The
// other four tables don't need it.
void LoadLocalDungeonData() {
  LocalDungeonBeastDataManager::Instance().LoadConfigs();
  LocalDungeonBuffDataManager::Instance().LoadConfigs();
  LocalDungeonEffectDataManager::Instance().LoadConfigs();
  LocalDungeonTargetDataManager::Instance().LoadConfigs();
  LocalDungeonSkillDataManager::Instance().LoadConfigs();
}
