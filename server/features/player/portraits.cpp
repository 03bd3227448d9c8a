// The game's portraits, and pictures of one's own: they are reviewed for a moment, then served to everybody.
#include "server/features/player/portraits.h"

#include "server/db/custom_icon.h"
#include "server/db/uploaded_file.h"
#include "server/db/user_info.h"
#include "server/features/inventory/items.h"
#include "server/host/digests.h"
#include "server/host/host.h"
#include "server/op/callback.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/rules/world_setup.h"
#include "server/table/lord_profile.h"

namespace server {
namespace {

/// The values of user_info.review_icon_status.
enum IconReview : int64_t { NoReview = 0, UnderReview = 2, ReviewPassed = 3 };

// This limits the raw bytes, 131072 of them; the stored text has two hexadecimal digits per byte
// and so up to 262144 characters.
constexpr size_t LargestIcon = 128 << 10;  // bytes
constexpr int64_t SecondsOfReview = 30;
constexpr int64_t SecondsBetweenUploads = 10 * Minute;

// The digits are compared as lower-case text, so the stored form has to keep lower case. An empty
// text is no picture, which is how UploadIcon turns away a file that KeepUploadedFile found too
// large.
bool IsPicture(std::string_view hexadecimal) {
  return hexadecimal.starts_with("89504e47") || hexadecimal.starts_with("ffd8ff");  // PNG, JPEG
}

std::string BytesOf(const std::string& hexadecimal) {
  std::string bytes;
  // Two digits make one byte, so "ff" becomes 255. The text must have an even length and only
  // hexadecimal digits: std::stoi throws where it finds no number.
  for (size_t i = 0; i < hexadecimal.size(); i += 2) {
    bytes += static_cast<char>(std::stoi(hexadecimal.substr(i, 2), nullptr, 16));
  }
  return bytes;
}

/// Also one that is still under review.
void TakePictureAway(Call& call) {
  // Removing the row also ends a pending review, because the review's time is a field of that row.
  if (const auto* icon = call.Find<db::CustomIcon>(call.uid)) {
    call.Remove(*icon);
  }
  call.Own<db::UserInfo>().icon.clear();
  call.Own<db::UserInfo>().review_icon_status = NoReview;
}

/// It takes the place of the lord's own picture, which would hide it.
void ChangePortrait(Call& call, const ItemUse& use) {
  auto& lord = call.Own<db::UserInfo>();
  RequireCount(use.in.amount, 1);
  Require(lord.portrait != use.in.portrait, refusal::AlreadyDone);
  lord.portrait = Row<table::LordProfile>(use.in.portrait).Id;
  TakePictureAway(call);
}

// Runs when review_time falls due. Setting the time to Never does two things: the review doesn't
// come due again, and ServeIcon begins to find the picture.
void PassReview(Call& call, db::CustomIcon& icon) {
  auto& lord = call.Edit<db::UserInfo>(icon.uid);
  lord.icon = icon.name;
  lord.review_icon_status = ReviewPassed;
  icon.review_time = Never;
}

// Answers 404 until the review has passed. Names are digests of the content, so two players with
// the same picture share a name, and it doesn't matter whose row is served.
HttpAnswer ServeIcon(World& world, std::string_view name) {
  HttpAnswer answer{.status = 404};
  Transact(world, 0, [&](Call& call) {
    for (const db::CustomIcon* icon : call.All<db::CustomIcon>()) {
      if (icon->name == name && icon->review_time == Never) {
        answer = {.body = BytesOf(icon->content), .type = "application/octet-stream"};
      }
    }
  });
  return answer;
}

const OnItemUse changePortrait("lord_portrait", &ChangePortrait);
const OnDue<db::CustomIcon> passReview(&db::CustomIcon::review_time, &PassReview);

const ServiceRegistration iconsService([](Host& host) -> std::unique_ptr<Service> {
  host.Route("/assets/icon/*", [&world = host.world](const HttpCall& http) {
    return ServeIcon(world, std::string_view(http.path).substr(http.path.rfind('/') + 1));
  });
  return nullptr;
});

}  // namespace

void KeepUploadedFile(Call& call, std::string_view bytes) {
  call.Own<db::UploadedFile>().content =
      bytes.size() > LargestIcon
          ? ""
          : Hexadecimal(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
}

OPERATION(Callback, UploadIcon) {
  const auto& file = call.Get<db::UploadedFile>(call.uid);
  auto& lord = call.Own<db::UserInfo>();
  Require(lord.icon_cd <= call.Now(), refusal::NotReady);
  Require(IsPicture(file.content), refusal::BadArgument);
  // The player has one row, so a new upload replaces the former picture. The name is the digest of
  // the hexadecimal text, not of the raw bytes.
  call.Own<db::CustomIcon>() = {call.uid, Md5(file.content), file.content, call.Now() + SecondsOfReview};
  call.Remove(file);
  // The old name would lead to a picture that has just been overwritten, so the lord has none
  // until PassReview sets the new one.
  lord.icon.clear();
  lord.icon_cd = call.Now() + SecondsBetweenUploads;
  lord.review_icon_status = UnderReview;
}

// The waiting time in icon_cd stays as it is, so taking a picture away doesn't allow an earlier
// upload.
OPERATION(Player, ResetIcon) {
  Require(call.Find<db::CustomIcon>(call.uid) != nullptr, refusal::NotFound);
  TakePictureAway(call);
}

}  // namespace server
