// Text fields that a test types into.
#pragma once

#include <string>

#include "engine/ui/enter_button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "tests/ui/widget_fixture.h"

/// A field in the middle, or beside it.
class FieldTest : public WidgetTest {
 protected:
  engine::InputField& AddField(float x = 0) {
    auto& field = Add<engine::Image>("field", {300, 50}).Object().Add<engine::InputField>();
    RectOf(field).SetAnchoredPosition({x, 0});
    field.textComponent = &Add<engine::Text>("text", {300, 50}, &field.Place());
    field.textComponent->raycastTarget = false;
    return field;
  }
  /// The button beside a field in the middle: it takes the text, and leaves the field empty.
  void AddSend(engine::InputField& field, std::string& sent, const char* separator = "") {
    auto& send = Add<engine::Image>("send").Object().Add<engine::Button>();
    RectOf(send).SetAnchoredPosition({300, 0});
    field.Object().Add<engine::EnterButton>().button = &send;
    send.onClick.Add([&field, &sent, separator] {
      sent += field.GetText() + separator;
      field.SetText("");
    });
  }
  static void Compose() {
    engine::InputQueue::Type("안");
    engine::InputQueue::Compose("녕");
    Frame();
  }
  /// As some input methods do when they are interrupted, or have let a key through.
  static void HandOver() {
    engine::InputQueue::Compose("");
    engine::InputQueue::Type("녕");
    Frame(3);
  }
};
