/*
 * Turns the player's bookmark actions into requests to the server and reports their success with
 * toasts. Nothing here writes to the bookmark database; it is read to count the bookmarks and to
 * see which still exist. Adding and changing send at once and return the SentRequest, so that a
 * window can act on the outcome, while removing waits with DoWhenFree until the lockable is free.
 */
#include "game/features/map_actions/bookmarks/bookmark_module.h"

#include "data/db/bookmark.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "net/requests/bookmark.h"

REGISTER_MODULE(BookmarkModule, Wake::BeforeFirstData);

namespace {

constexpr int64_t NoFavourite = 0;
constexpr size_t MostBookmarks = 100;  // the server takes no more

}  // namespace

// The toasts hang on the type of the request and not on the caller, so whoever sends one needs no
// message of his own. Removing has none.
void BookmarkModule::OnRegister() {
  Listen().Success<BookmarkShareParameter>([] { Toast("toast_share_coordinates_description"); });
  Listen().Success<BookmarkAddParameter>([] { Toast("toast_bookmark_added_description"); });
  Listen().Success<BookmarkModifyParameter>([] { Toast("toast_bookmark_updated_description"); });
}

const char* BookmarkModule::GetImagePath(BookmarkType type) {
  switch (type) {
    case BookmarkType::Friend:
      return "sp_icon_bookmark_friend";
    case BookmarkType::Enemy:
      return "sp_icon_bookmark_enemy";
    // Other and None share the neutral icon.
    default:
      return "sp_icon_bookmark_marked";
  }
}

void BookmarkModule::LoadBookmarkList() {
  SendRequest(BookmarkGetBookmarkListParameter());
}

// Not a silent test: it shows a toast when the list is full, so it belongs where the player is
// about to add something. With 99 bookmarks it returns true, with 100 it returns false.
bool BookmarkModule::HasRoom() const {
  const bool hasRoom = DBRefer::BookmarkDatabase().Count() < MostBookmarks;
  if (!hasRoom) Toast("toast_bookmarks_full", "0", static_cast<int64_t>(MostBookmarks));
  return hasRoom;
}

SentRequest BookmarkModule::RequestAddBookmark(const Coordinate& place, const std::string& name,
                                               BookmarkType type, const Lockable& lockable) {
  return SendRequest(
      BookmarkAddParameter(place.K, place.X, place.Y, name, static_cast<int64_t>(type), NoFavourite),
      lockable);
}

SentRequest BookmarkModule::RequestModifyBookmark(int64_t markId, const std::string& name, BookmarkType type,
                                                  const Lockable& lockable) {
  // The request carries name and type together, so a caller that changes one has to pass the
  // present value of the other.
  return SendRequest(BookmarkModifyParameter(markId, name, static_cast<int64_t>(type), NoFavourite),
                     lockable);
}

/// An order before this one may have removed some of them already. The server refuses what it doesn't know.
void BookmarkModule::RequestRemoveBookmarks(const std::vector<int64_t>& markIds, const Lockable& lockable) {
  // The ids and the lockable are copied, because the body may run after this method has returned
  // and the caller's list is gone.
  DoWhenFree(lockable, [markIds, lockable] {
    Json ids = Json::Array();
    for (const int64_t id : markIds) {
      // Checked when the order's turn comes, not when it was given: of 4, 5 and 9 with 5 already
      // removed, 4 and 9 are sent.
      if (DBRefer::BookmarkDatabase().Any([id](const auto& mark) { return mark.mark_id == id; })) ids.Add(id);
    }
    // If all of them have gone already, no request is sent.
    if (!ids.IsEmpty()) SendRequest(BookmarkTrashParameter(std::move(ids)), lockable);
  });
}

void BookmarkModule::ShareBookmark(const Coordinate& place, const Lockable& lockable) {
  // Sharing needs an alliance; without one the player gets a hint and nothing is sent.
  if (ModuleRefer::PlayerModule().IsInAllince()) {
    SendRequest(BookmarkShareParameter(place.K, place.X, place.Y), lockable);
  } else {
    Toast("toast_chat_share_alliance_tip");
  }
}
