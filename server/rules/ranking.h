// Places in rankings.
#pragma once

#include <algorithm>
#include <cstdint>

namespace server {

/// Counts from 1; 0 for who isn't in the ranking. `member` names the field that tells who an entry is about.
template <class Ranking, class Who, class Member>
int64_t RankIn(const Ranking& ranking, const Who& who, Member member) {
  const auto entry = std::ranges::find(ranking, who, member);
  return entry == ranking.end() ? 0 : entry - ranking.begin() + 1;
}

}  // namespace server
