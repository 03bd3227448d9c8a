// SequenceValidator: which skills each fighter has used when. The list goes to the server with the fight's
// result.
#pragma once

#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "framework/core/singleton.h"

struct SkillSequence {
  int32_t i_beast = 0;
  int32_t i_monster = 0;
  int32_t i_skill = 0;
  float timestamp = 0;  // seconds that the fighter had been in the fight

  Json ToJson() const;
};

class SequenceValidator : public Singleton<SequenceValidator> {
 public:
  void Reset() { _skillSequencesMap.clear(); }
  void AddSequence(int32_t actorId, int32_t i_beast, int32_t i_monster, int32_t i_skill, float timestamp) {
    _skillSequencesMap[actorId].push_back({i_beast, i_monster, i_skill, timestamp});
  }
  /// Lists by the fighters' ids.
  Json GetSequencesJToken() const;

 private:
  OrderedMap<int32_t, std::vector<SkillSequence>> _skillSequencesMap;
};
