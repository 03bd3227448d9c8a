// What the rows of the three mail databases answer alike, from the columns that all three have.
#pragma once

#include "data/mail_data.h"

/// `Row` is the row class that derives from this one.
template <class Row>
class MailRow : public IMailData {
 public:
  std::string GetLocTitle() const final;
  std::string GetLocBody() const final;
  std::string GetFromName() const final;
  int64_t GetFromUid() const final;
  const Json& GetFromInfo() const final { return Self().from_info; }
  int64_t GetMailId() const final { return Self().mail_id; }
  int32_t GetMailConfigId() const final { return Self().i_mail; }
  int64_t GetMailCategory() const final { return Self().category; }
  int32_t GetAttachmentStatus() const final { return Self().attachment_status; }
  const Json& GetAttachment() const final { return Self().attachment; }
  int64_t GetCTime() const final { return Self().ctime; }
  const Json& GetData() const final { return Self().data; }
  const Json& GetParam() const final { return Self().param; }
  bool IsGiftAvailable() const final;
  bool IsExpiration() const final;

  // A mail to a whole kingdom or alliance is the local player's, and only its copy among the player's own
  // mails is ever read or kept.
  int64_t GetUserId() const override;
  bool IsRead() const override { return false; }
  bool IsFavorite() const override { return false; }

 private:
  const Row& Self() const { return static_cast<const Row&>(*this); }
};
