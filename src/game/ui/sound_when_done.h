// PlayWhenDone: the sound of a success isn't heard before the server has agreed.
//
//   PlayWhenDone(PrefabPathConstant::SFX_CLAIM, SendRequest(SavingPotClaimParameter()));
#pragma once

#include "framework/core/sound_manager.h"
#include "framework/service/send_request.h"

inline SentRequest PlayWhenDone(const char* sound, const SentRequest& request) {
  return request.Then(&SoundManager::Instance(), [sound] { SoundManager::Instance().PlayUI(sound); });
}
