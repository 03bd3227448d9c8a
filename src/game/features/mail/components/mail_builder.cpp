// Mails from their components.
#include "game/features/mail/components/mail_builder.h"

#include <map>

#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/ui/kit/late_rows.h"
#include "framework/ui/window_template.h"
#include "game/base/mail_constant.h"
#include "game/base/module_refer.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

namespace {

// Turns the entries of a mail into components under one root object. Components register their
// template name and type at start-up through MailBuilder::Add. Later BuildComponents walks the
// entries, and BuildComponent finds the type, attaches an instance of its window template and
// calls Build, which ends in the component's own Show.
std::map<std::string, const std::type_info*>& Components() {
  // Registrations run while static objects of other .cpp files are initialized, in no fixed order.
  // A static inside the function exists from the first call on, whoever comes first.
  static std::map<std::string, const std::type_info*> components;
  return components;
}

}  // namespace

bool MailBuilder::Add(std::string name, const std::type_info& component) {
  WindowTemplates::PrepareAlso(component);  // a letter should open as fast as any other window
  // A name that is already taken keeps its first component, and the result is then false.
  return Components().emplace(std::move(name), &component).second;
}

void BaseMailComponent::Build(std::shared_ptr<IMailData> mail, bool isShare, const Json& entry) {
  _mailData = std::move(mail);
  _isShare = isShare;
  _type = entry["type"].AsText();
  // Show writes to the widgets and may ask for the mail or the type, so it must come after Bind
  // and the fields above.
  Bind();
  Show(entry["data"]);
}

bool BaseMailComponent::IsOwnLetter() const {
  return _mailData->GetFromUid() == ModuleRefer::PlayerModule().Uid();
}

bool BaseMailComponent::HasUntakenGift() const {
  return _mailData->GetAttachmentStatus() == static_cast<int32_t>(AttachmentStatus::Yes);
}

void MailBuilder::BuildTitle(engine::Text& text) const {
  text.SetText(_mail->GetLocTitle());
}
void MailBuilder::BuildDefaultBody(engine::Text& text) const {
  text.SetText(_mail->GetLocBody());
}

void MailBuilder::BuildLocationAndTime(engine::Text& text) const {
  const std::string time = TimeUtils::UnixTimeStmapToLocalDateTime(_mail->GetCTime());
  const auto place = MailModule::TryGetCoordinate(_mail->GetParam());
  text.SetText(place ? Utils::I18N("id_battle_at") +
                           Utils::I18N("id_k_x_y", "0", place->K, "1", place->X, "2", place->Y) + " " + time
                     : time);
}

void MailBuilder::BuildComponents(const Json& entries, bool isShare) const {
  constexpr size_t SeenAtFirst = 3;
  for (const auto& child : _root->Place().Children()) {
    if (child->Name() == "p_no_content_hint") {
      child->SetActive(entries.Size() == 0);
    }
  }
  // The lambda holds copies of the builder and the entries, because the later rows are made after
  // this call has returned. Of eight entries, three come at once and five later.
  _root->GetOrAdd<LateRows>().Begin(SeenAtFirst, entries.Size(), [*this, isShare, entries](size_t i) {
    BuildComponent(entries[i], isShare);
  });
}

void MailBuilder::BuildComponent(const Json& entry, bool isShare) const {
  const std::string name = entry["template"].AsText();
  const auto found = Components().find(name);
  const ClassDescription* description =
      found == Components().end() ? nullptr : WindowCatalogue::Find(*found->second);
  // Null stands for an unregistered name as well as for a type without a description; the entry is
  // skipped and the others still appear.
  if (description == nullptr) {
    NLogger::Error("[MailBuilder]cannot find prefab by template: {0}", name);
    return;
  }
  auto* component =
      BrimGUIUtils::AttachChild<BaseMailComponent>(_root.Get(), WindowTemplates::Of(*description).get());
  component->Build(_mail, isShare, entry);
  // What comes next may ask for places.
  if (auto* rect = engine::RectOf(*_root)) {
    engine::Layout::RebuildNow(*rect);
  }
}
