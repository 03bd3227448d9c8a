// MailBuilder: puts a mail's content together from components. Each entry of the mail names a template and
// has its data: {"template": "banner", "type": "", "data": {..}}.
//
//   REGISTER_PART(MailBannerComponent);  // both once, in the component's own .cpp
//   REGISTER_MAIL_COMPONENT(MailBannerComponent, "banner");
#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "base/json.h"
#include "data/mail_data.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"
#include "framework/ui/window_description.h"

class BaseMailComponent : public BaseComponent {
 public:
  /// The mail and the entry that it is made for.
  void Build(std::shared_ptr<IMailData> mail, bool isShare, const Json& entry);
  /// The variant that the entry asks for.
  std::string TemplateType() const { return _type; }

 protected:
  virtual void Show(const Json& data) = 0;
  /// The player has written it himself: letters to the whole alliance also reach their writer.
  bool IsOwnLetter() const;
  /// It may have expired.
  bool HasUntakenGift() const;

  std::shared_ptr<IMailData> _mailData;
  bool _isShare = false;  // another player has shared the mail

 private:
  std::string _type;
};

class MailBuilder {
 public:
  MailBuilder(engine::SceneObject& root, std::shared_ptr<IMailData> mail)
      : _root(&root), _mail(std::move(mail)) {}

  void BuildTitle(engine::Text& text) const;
  void BuildDefaultBody(engine::Text& text) const;
  /// When it was, and where if the mail tells that.
  void BuildLocationAndTime(engine::Text& text) const;
  /// The first ones at once, the others while the player reads those.
  void BuildComponents(const Json& entries, bool isShare) const;

  static bool Add(std::string name, const std::type_info& component);

 private:
  void BuildComponent(const Json& entry, bool isShare) const;

  Ref<engine::SceneObject> _root;
  std::shared_ptr<IMailData> _mail;
};

#define REGISTER_MAIL_COMPONENT(Class, name) \
  [[maybe_unused]] static const bool isMail##Class = MailBuilder::Add(name, typeid(Class))
