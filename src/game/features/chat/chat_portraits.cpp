// Shows portraits and online states.
#include "game/features/chat/chat_portraits.h"

#include "data/db/user_info.h"
#include "engine/ui/image.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/moderation/mod_module.h"
#include "util/sprites/sprite_manager.h"

// Picks a sprite for an image, either a player's portrait or his online state. A moderator gets
// one shared icon and his own picture isn't requested; for others the loader gets both the
// picture's path and the icon.
void ChatPortraits::Show(engine::Image& image, const UserInfoDatabaseCell& player, bool asModerator) {
  if (asModerator) {
    SpriteManager::Instance().LoadSprite(ModModule::ICON_MOD, image, "sp_icon_missing");
  } else {
    CustomIconLoader::Instance().RequestCustomIcon(&image, player.ImagePath(), player.icon);
  }
}

void ChatPortraits::ShowOnline(engine::Image& image, int64_t channel, int64_t uid) {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  // The order counts: a temporary contact gets the unknown sign before IsUserOnline is asked. One
  // test goes by uid and the other by channel, so both must belong to the same player.
  const char* sprite = contacts.IsTempContact(uid)      ? "sp_icon_online_unknown"
                       : contacts.IsUserOnline(channel) ? "sp_icon_online"
                                                        : "sp_icon_offline";
  SpriteManager::Instance().LoadSprite(sprite, image, "sp_icon_missing");
}
