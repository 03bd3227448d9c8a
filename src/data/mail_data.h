// IMailData: one mail, whether it went to the player, the kingdom or the alliance.
#pragma once

#include <cstdint>
#include <string>

class Json;

class IMailData {
 public:
  virtual ~IMailData() = default;
  virtual std::string GetLocTitle() const = 0;
  virtual std::string GetLocBody() const = 0;
  virtual std::string GetFromName() const = 0;
  virtual int64_t GetFromUid() const = 0;
  virtual const Json& GetFromInfo() const = 0;
  virtual int64_t GetUserId() const = 0;
  virtual int64_t GetMailId() const = 0;
  virtual int32_t GetMailConfigId() const = 0;
  virtual int64_t GetMailCategory() const = 0;
  virtual int32_t GetAttachmentStatus() const = 0;
  virtual const Json& GetAttachment() const = 0;
  virtual int64_t GetCTime() const = 0;
  virtual const Json& GetData() const = 0;
  virtual const Json& GetParam() const = 0;
  virtual bool IsRead() const = 0;
  virtual bool IsFavorite() const = 0;
  virtual bool IsGiftAvailable() const = 0;
  /// Whether the attachment can't be taken any more.
  virtual bool IsExpiration() const = 0;
};
