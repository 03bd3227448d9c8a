// What nearly every window of this feature is written with.
#pragma once

#include "data/config/game_configs.h"
#include "data/db/user_info.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/alliance_texts.h"
#include "game/features/alliance/parameters.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance.h"

using AllianceTitle = AllianceModule::AllianceTitle;

inline int64_t OwnAllianceId() {
  return ModuleRefer::PlayerModule().AllianceID();
}

/// Null without one.
inline std::shared_ptr<AllianceDatabaseCell> OwnAlliance() {
  return ModuleRefer::PlayerModule().Alliance();
}

inline int32_t OwnAllianceTitle() {
  return ModuleRefer::AllianceModule().GetMemberTitle(OwnAllianceId(), ModuleRefer::PlayerModule().Uid());
}

/// 0 when the table lacks it.
inline int32_t AllianceConstant(const char* name) {
  return ConfigRefer::GameConfigsConfig().GetIntValue(name, 0);
}

/// A HudRedPoint or HudPriorityPoint in the upper right corner. Its window releases it when it closes.
inline void AddCountBadge(Pane owner, Binding badge) {
  owner.Part(std::move(badge)).At(Edge::TopRight, {-4, -4});
}

/// The recipient -1 is the whole alliance.
inline void ComposeMailTo(int64_t uid, std::string name) {
  Open<MailComposeUIMediator>(
      {.defaultContactDict = {{uid, std::move(name)}}, .isAllianceAllMail = uid == -1});
}
