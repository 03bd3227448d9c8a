// Game constants read as numbers.
#include "data/config/game_configs.h"

#include "base/parse_number.h"

// Turns the text of game constants into numbers. The table's getters find a row by its key and
// leave the parsing to the row, which repeats it on each call. The caller's default stands in for
// a missing row.
int32_t GameConfigsConfigCell::IntValue() const {
  return ParseInt(Value);
}
float GameConfigsConfigCell::FloatValue() const {
  return static_cast<float>(ParseDouble(Value));
}
double GameConfigsConfigCell::DoubleValue() const {
  return ParseDouble(Value);
}

int32_t GameConfigsConfig::GetIntValue(const std::string& key, int32_t defaultValue) const {
  const GameConfigsConfigCell* row = Find(key);
  // The default does not cover a row whose text is no number; then the result is whatever ParseInt
  // makes of it.
  return row ? row->IntValue() : defaultValue;
}

float GameConfigsConfig::GetFloatValue(const std::string& key, float defaultValue) const {
  const GameConfigsConfigCell* row = Find(key);
  return row ? row->FloatValue() : defaultValue;
}

double GameConfigsConfig::GetDoubleValue(const std::string& key, double defaultValue) const {
  const GameConfigsConfigCell* row = Find(key);
  return row ? row->DoubleValue() : defaultValue;
}
