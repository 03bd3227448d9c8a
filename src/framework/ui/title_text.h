// Texts that are written in one way, however their keys are: TitleText shows capitals, as titles, tabs and
// buttons have them, HeadingText a capital and small letters.
#pragma once

#include "framework/ui/shrink_text.h"

namespace Brimwork {

class RewrittenText : public ShrinkText {
 public:
  std::string GetText() const override { return _given; }
  void SetText(std::string_view text) override;

 protected:
  virtual char16_t Written(char16_t letter, bool isFirst) const = 0;

 private:
  std::string _given;
};

class TitleText : public RewrittenText {
  char16_t Written(char16_t letter, bool isFirst) const override;
};

class HeadingText : public RewrittenText {
  char16_t Written(char16_t letter, bool isFirst) const override;
};

}  // namespace Brimwork
