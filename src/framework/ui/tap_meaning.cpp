// Judges by the words: figures change without changing what a button does.
#include "framework/ui/tap_meaning.h"

#include <cctype>
#include <utility>

#include "engine/scene/transform.h"
#include "engine/ui/text.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/ui_mediator_processor.h"

namespace Brimwork {

REGISTER_COMPONENT(AnyRowButton);

void AnyRowButton::Serve(int64_t item) {
  if (std::exchange(_item, item) != item) {
    engine::DestroyNow(Ref<engine::Component>(Get<UILocker>()));
  }
}

namespace {

constexpr float HighestButton = 150;  // what is higher takes taps anywhere, as who speaks does

/// The row of a list that a control lies in; null for none.
const engine::SceneObject* RowAround(const engine::SceneObject& control) {
  for (const engine::Transform* place = &control.Place(); place != nullptr; place = place->Parent()) {
    if (place->Get<TableViewCellBase>() || (place->Parent() && place->Parent()->Get<PartList>())) {
      return &place->Object();
    }
  }
  return nullptr;
}

/// Without tags and figures.
void AppendWords(std::string& words, const std::string& text) {
  bool isInTag = false;
  for (const char letter : text) {
    isInTag = letter == '<' || (isInTag && letter != '>');
    if (!isInTag && (std::isalpha(static_cast<unsigned char>(letter)) || (letter & 0x80) != 0)) {
      words += letter;
    }
  }
  words += ' ';
}

}  // namespace

std::optional<std::string> TapMeaning(const engine::SceneObject& control) {
  if (control.Name() == UILocker::FLAG_NAME) {
    return std::nullopt;
  }
  if (control.Name() == DefaultUIMediatorProcessor::BACK_BUTTON_NAME) {
    return control.Name();  // it leads through all windows
  }
  const auto* window = control.GetInParents<UIMediator>(true);
  if (window == nullptr) {
    return "";
  }
  const engine::SceneObject* teller = control.Get<AnyRowButton>() ? nullptr : RowAround(control);
  const engine::RectTransform* area = engine::RectOf(control);
  if (teller == nullptr && area != nullptr && area->Size().y <= HighestButton) {
    teller = &control;
  }
  std::string meaning = std::to_string(window->RuntimeId) + ' ' + control.Name() + ' ';
  for (const engine::Text* text :
       teller ? teller->GetAllInChildren<engine::Text>() : std::vector<engine::Text*>()) {
    AppendWords(meaning, text->GetText());
  }
  return meaning;
}

}  // namespace Brimwork
