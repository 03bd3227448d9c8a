// AllianceProfile: the card with an alliance's leader, power, members and language.
#pragma once

#include "data/db/alliance.h"
#include "game/ui/kit.h"

class AllianceProfile : public BaseComponent {
 public:
  using Self = AllianceProfile;
  static void Describe(WindowDescription<Self>& part);

  void Show(const AllianceDatabaseCell& alliance, const AllianceExtDatabaseCell& figures);

 private:
  Ref<engine::Text> _textLeaderName;
  Ref<engine::Text> _textAlliancePower;
  Ref<engine::Text> _textAllianceMember;
  Ref<engine::Text> _textAllianceLanguage;
};
