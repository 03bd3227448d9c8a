// What the generated table files are written with: the layouts of the records, and the ways to make a row and
// to follow a link.
#pragma once

#include <cstddef>
#include <new>
#include <vector>

#include "data/config/records.h"
#include "framework/service/config_manager.h"
#include "framework/service/row_layout.h"
#include "util/localization/i18n.h"

// Row classes have virtual functions; the compilers we build with still lay them out plainly.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

template <class Row>
ConfigRow* ConstructRow(void* memory) {
  static_assert(alignof(Row) == alignof(ConfigRow));
  return new (memory) Row;
}

template <class Table>
auto* Linked(int32_t internalId) {
  return ConfigManager::Instance().RetrieveConfig<Table>().FindLinked(internalId);
}

template <class Record>
constexpr RecordLayout LayoutOfRecord(std::span<const Column> columns) {
  using List = std::vector<Record>;
  return {columns, [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
          [](const void* list, size_t place) -> const void* {
            const List& records = *static_cast<const List*>(list);
            return place < records.size() ? &records[place] : nullptr;
          }};
}

inline constexpr Column RewardColumns[] = {
    {"i_id", ColumnType::Int, offsetof(Reward, i_id)},
    {"num", ColumnType::Int, offsetof(Reward, num)},
};
inline constexpr RecordLayout RewardLayout = LayoutOfRecord<Reward>(RewardColumns);

inline constexpr Column RandomRewardColumns[] = {
    {"i_id", ColumnType::Int, offsetof(RandomReward, i_id)},
    {"max_num", ColumnType::Int, offsetof(RandomReward, max_num)},
    {"probability", ColumnType::Double, offsetof(RandomReward, probability)},
};
inline constexpr RecordLayout RandomRewardLayout = LayoutOfRecord<RandomReward>(RandomRewardColumns);

inline constexpr Column BenefitColumns[] = {
    {"benefit_id", ColumnType::Int, offsetof(Benefit, benefit_id)},
    {"benefit_value", ColumnType::Double, offsetof(Benefit, benefit_value)},
};
inline constexpr RecordLayout BenefitLayout = LayoutOfRecord<Benefit>(BenefitColumns);
