// Places on the map that the player keeps.
#include "data/db/bookmark.h"

std::shared_ptr<BookmarkDatabaseCell> BookmarkDatabase::GetBookmarkCell(int64_t k, int32_t map_x,
                                                                        int32_t map_y) const {
  return First([=](const BookmarkDatabaseCell& mark) {
    return mark.kid == k && mark.map_x == map_x && mark.map_y == map_y;
  });
}
