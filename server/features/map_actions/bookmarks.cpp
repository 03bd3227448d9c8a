// The places that a player has marked on the map.
#include "server/db/bookmark.h"

#include "server/db/city.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/names.h"
#include "server/features/chat/chat.h"
#include "server/features/kingdom/map.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/bookmark.h"
#include "server/rules/operation.h"

namespace server {
namespace {

// Keeps each player's list of marked places. Add checks the place and the size of the list, then
// makes a row with a new number; Add and Modify both hand name, type and favourite to Describe, so
// the same limits hold for both. Share doesn't touch the list: it posts coordinates to the
// alliance's chat. A seasoned new player gets two marks through the Add operation itself.
constexpr size_t MostBookmarks = 100;
constexpr size_t LongestName = 60;  // bytes
constexpr int64_t NeutralType = 0, FriendlyType = 1, LastType = 2;

void Describe(Call& call, db::Bookmark& mark, const std::string& typed, int64_t type, int64_t favourite) {
  // The length is counted without the outer blanks: 58 bytes between two blanks on each side pass,
  // though 62 were typed. A name of blanks alone counts as empty.
  const std::string_view name = WithoutOuterBlanks(typed);
  Require(!name.empty(), "A bookmark needs a name.");
  Require(name.size() <= LongestName, "This name is too long.");
  Require(type <= LastType, refusal::BadArgument);
  // Copies the text, so the view into what was typed needn't outlive this call.
  mark.name = name;
  mark.mtime = call.Now();  // the client shows the latest first
  mark.type = type;
  mark.favourite = favourite;
}

/// The seasoned player has marked where two of his neighbours live.
void MarkNeighbours(Call& call, Account account) {
  if (account != Account::Seasoned || IsNeighbour(call, call.uid)) {
    return;
  }
  const std::vector<int64_t> neighbours = Neighbours(call);
  const auto mark = [&](int64_t uid, const char* name, int64_t type) {
    const auto& city = call.Get<db::City>(uid);
    // Run as an operation, so these marks pass the same checks as those that a player sets.
    call.Run(op::BookmarkAdd{
        .map_kid = city.kid, .map_x = city.map_x, .map_y = city.map_y, .name = name, .type = type});
  };
  // Index 4 is read below, so five neighbours are needed; with fewer, neither mark is set.
  if (neighbours.size() > 4) {
    mark(neighbours[4], "Percival has questions", NeutralType);
    mark(neighbours[0], "Merlin's tower", FriendlyType);
  }
}

const OnNewPlayer markNeighbours(&MarkNeighbours, OnNewPlayer::Stage::Last);

}  // namespace

/// The client has them since its login.
OPERATION(Bookmark, GetBookmarkList) {}

OPERATION(Bookmark, Add) {
  const auto marks = call.All<db::Bookmark>(call.uid);
  const auto isThere = [&](const db::Bookmark* mark) {
    // A tile may be marked once by each player. The kingdom counts, so the same coordinates in
    // another kingdom are a different place.
    return mark->kid == in.map_kid && mark->map_x == in.map_x && mark->map_y == in.map_y;
  };
  Require(IsOnMap({in.map_kid, in.map_x, in.map_y}), refusal::BadArgument);
  Require(std::ranges::none_of(marks, isThere), refusal::AlreadyDone);
  // Counted before the new mark is made: with 99 there is room for the hundredth, with 100 there
  // is none.
  Require(marks.size() < MostBookmarks, refusal::TooMany);
  db::Bookmark& mark = call.Own<db::Bookmark>(call.NextId("bookmark"));
  mark.kid = in.map_kid;
  mark.map_x = in.map_x;
  mark.map_y = in.map_y;
  Describe(call, mark, in.name, in.type, in.favourite);
}

OPERATION(Bookmark, Modify) {
  // Only the description changes. To mark another tile, the player needs a new bookmark.
  Describe(call, call.Edit<db::Bookmark>(call.uid, in.mark_id), in.name, in.type, in.favourite);
}

OPERATION(Bookmark, Trash) {
  Require(!in.mark_id.empty(), refusal::BadArgument);
  for (const int64_t mark : in.mark_id) {
    call.Remove(call.Get<db::Bookmark>(call.uid, mark));
  }
}

OPERATION(Bookmark, Share) {
  Require(IsOnMap({in.kingdom_id, in.map_x, in.map_y}), refusal::BadArgument);
  // The title is required for its check and for the alliance that it gives, whose channel gets the
  // line.
  PostNotice(call, RequireTitle(call, title::Vassal).chat_channel, "share_coordinate",
             Json::Object({{"kid", in.kingdom_id}, {"map_x", in.map_x}, {"map_y", in.map_y}}));
}

}  // namespace server
