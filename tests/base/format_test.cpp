// Texts with placeholders, and numbers as decimal texts.
#include <gmock/gmock.h>

#include "base/format.h"

namespace {

// Compares formatted texts with the exact result expected, covering repeated, escaped and unfilled
// placeholders, number patterns, and the rounding of decimal texts.
TEST(Format, FillsPlaceholders) {
  EXPECT_EQ(Format("{0}/{1} {0}", 5, "x"), "5/x 5");
  EXPECT_EQ(Format("{{0}} {0}", true), "{0} True");
  EXPECT_EQ(Format("{0} stays"), "{0} stays");
  EXPECT_EQ(Format("{0:00}:{1:00}", 7, 123), "07:123");
  EXPECT_EQ(Format("{0:N0} {1:N2} {2:F1}", -1234567, 1234.5, 2.25), "-1,234,567 1,234.50 2.3");
  EXPECT_EQ(Format("{0:X2}{1:x2} {2:D3}", 255, 10, -7), "FF0a -007");
  EXPECT_EQ(Format("{0:0.##} {1:0.##} {2:0.00} {3:P1}", 1.5, 2, 0.125, 0.5), "1.5 2 0.13 50.0%");
  EXPECT_EQ(Format("{0} {1} {2}", 0.1, 0.1f, std::numeric_limits<int64_t>::min()),
            "0.1 0.1 -9223372036854775808");
}

TEST(Format, RefusesWhatDoesNotFit) {
  // Only one argument is given, so {1} asks for too much; the others are broken in themselves.
  for (const char* pattern : {"{1}", "{", "{x}", "}", "{0"}) {
    EXPECT_THROW(Format(pattern, 1), std::runtime_error) << pattern;
  }
}

TEST(DecimalText, HasFifteenDigitsAndNoExponent) {
  // The double sum is 0.30000000000000004; fifteen digits drop the tail.
  EXPECT_EQ(DecimalText(0.1 + 0.2), "0.3");
  EXPECT_EQ(DecimalText(-1500), "-1500");
  EXPECT_EQ(DecimalText(1e20), "100000000000000000000");
  EXPECT_EQ(DecimalText(1.25e-7), "0.000000125");
  // A result of zero loses its minus sign.
  EXPECT_EQ(RoundDecimalText("-0.04", 1), "0.0");
  // The carry runs through all the nines and adds a digit in front.
  EXPECT_EQ(RoundDecimalText("9.995", 2), "10.00");
}

}  // namespace
