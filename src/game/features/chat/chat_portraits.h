// How players look in lists: their portraits, and whether they are there.
#pragma once

#include <cstdint>

namespace engine {
class Image;
}
class UserInfoDatabaseCell;

namespace ChatPortraits {

/// The player's own picture if there is one. Moderators have all the same.
void Show(engine::Image& image, const UserInfoDatabaseCell& player, bool asModerator = false);
/// A sign of its own stands for players whose state isn't known, since they are no contacts.
void ShowOnline(engine::Image& image, int64_t channel, int64_t uid);

}  // namespace ChatPortraits
