// Sending mails.
#pragma once

#include <string_view>

#include "server/db/mail.h"
#include "server/rules/operation.h"

namespace server {

/// Puts a mail into the box of the call's player. `kind` is an Id of the table mail; the caller may fill in
/// more.
db::Mail& DeliverMail(Call& call, std::string_view kind, std::initializer_list<Json> components = {});
/// One section of a mail's body: the client's template for it, the template's variant, and what it shows.
Json MailComponent(std::string_view name, std::string_view type = {}, Json data = {});
/// A player as reports show him: his name, portrait and alliance, and the place of his city.
Json FaceOf(Call& call, int64_t uid);
/// Tells where it has happened, above the mail's text.
void SetPlace(db::Mail& mail, int64_t kid, int64_t x, int64_t y);
/// Adds a gift to a mail, with the sections that show it and the button that takes it.
/// One that comes while its player is away lasts from his return on.
void AttachGift(Call& call, db::Mail& mail, const Amounts& gift, int64_t lifetime = 7 * Day);
/// The call's player is there again: gifts that have come in his absence last from now on as long as they would
/// have from their coming.
void BeginGiftsAnew(Call& call);

}  // namespace server
