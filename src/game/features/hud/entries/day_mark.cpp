/*
 * Compares the server's current day with the one stored under the key; Clear stores today, so
 * IsDue stays false until the day number grows.
 */
#include "game/features/hud/entries/day_mark.h"

#include "framework/core/server_time.h"
#include "util/format/player_prefs_ex.h"

bool DayMark::IsDue() const {
  // Days are stored per user, so nothing is due before a user is known.
  return PlayerPrefsEx::Uid() != PlayerPrefsEx::INVALIED_USER_ID &&
         PlayerPrefsEx::GetLongByUid(_key) < ServerTime::Instance().ServerTimestampInDays();
}

void DayMark::Clear() const {
  PlayerPrefsEx::SetLongByUid(_key, ServerTime::Instance().ServerTimestampInDays());
}
