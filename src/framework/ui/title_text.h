// TitleText: the title of a window. It shows capitals, however its text is written.
#pragma once

#include "framework/ui/shrink_text.h"

namespace Brimwork {

class TitleText : public ShrinkText {
 public:
  std::string GetText() const override { return _title; }
  void SetText(std::string_view text) override;

 private:
  std::string _title;
};

}  // namespace Brimwork
