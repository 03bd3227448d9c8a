// Single widgets of default templates, from plain texts to whole tables.
#pragma once

#include <string>

#include "base/json.h"

namespace Brimwork {

class FieldDescription;

/// What an object of a template is, judged by the types of the fields that it goes to and by its name.
enum class WidgetRole {
  Text,
  Picture,
  Backdrop,  // a picture that lies behind the others
  Button,
  Close,  // closes the window, or goes back
  Toggle,
  Slider,
  Input,
  Scroll,
  Table,
  List,  // one object for each item
  Tabs,
  Part,   // has a description of its own
  Group,  // holds others, or waits for what code puts into it
};

WidgetRole RoleOf(const FieldDescription& field);

/// The name's own words: "p_btn_send_gift" and "p_text_send_gift" both give "send_gift".
std::string StemOf(const std::string& uniqueName);
/// The stem as a caption: "Send gift".
std::string CaptionOf(const std::string& name);

/// The widget with everything it needs to work. Its size is a wish to the layout around it.
Json MakeWidget(const FieldDescription& field, WidgetRole role, float width);

}  // namespace Brimwork
