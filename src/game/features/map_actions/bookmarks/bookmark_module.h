// BookmarkModule: marks places on the map, and shows them to the alliance.
#pragma once

#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "util/coordinate.h"

enum class BookmarkType { None = -1, Other = 0, Friend = 1, Enemy = 2 };

class BookmarkModule : public BaseModule {
 public:
  using Self = BookmarkModule;

  void LoadBookmarkList();
  /// Whether the player may mark one more place; tells him when he can't.
  bool HasRoom() const;
  SentRequest RequestAddBookmark(const Coordinate& place, const std::string& name, BookmarkType type,
                                 const Lockable& lockable);
  SentRequest RequestModifyBookmark(int64_t markId, const std::string& name, BookmarkType type,
                                    const Lockable& lockable);
  void RequestRemoveBookmarks(const std::vector<int64_t>& markIds, const Lockable& lockable);
  /// Only members of an alliance can; others are told so.
  void ShareBookmark(const Coordinate& place, const Lockable& lockable);

  static const char* GetImagePath(BookmarkType type);

  void OnRegister() override;
};
