// What an object of a default template is, judged by the type of the field that it goes to and by its name.
#pragma once

namespace Brimwork {

class FieldDescription;

enum class WidgetRole {
  Text,
  Picture,
  Backdrop,  // a picture that lies behind the others
  Line,      // or parts them
  Button,
  Close,  // closes the window, or goes back
  Toggle,
  Slider,
  Bar,  // a slider that only shows progress
  Input,
  Scroll,
  Table,
  List,  // one object for each item
  Tabs,
  Part,   // has a description of its own
  Group,  // holds others, or waits for what code puts into it
};

WidgetRole RoleOf(const FieldDescription& field);

}  // namespace Brimwork
