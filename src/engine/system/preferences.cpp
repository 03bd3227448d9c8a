// Preferences as a JSON object in one file, which is replaced as a whole. A copy stands in when the file is
// damaged.
#include "engine/system/preferences.h"

#include <filesystem>
#include <future>

#include "base/json.h"
#include "engine/log.h"
#include "engine/system/application.h"
#include "engine/system/files.h"

namespace engine::Preferences {

namespace {

struct Store {
  Json values;
  std::string path;
  bool isChanged = false;
  std::future<bool> saving;  // ends before the next one begins
};

std::unique_ptr<Store> store;

constinit const char* vitalKey = "";

constexpr const char* CopyEnding = ".copy";
constexpr const char* LossKey = "PREFERENCES_LOST";
constexpr bool IsPrivate = true;  // what identifies this installation logs its player in

bool HasVital(const Json& values) {
  const Json& vital = values[vitalKey];
  return vital.IsText() && !vital.Text().empty();
}

/// Null for a missing file, and for a damaged one. That is put aside for whoever wants to save something from
/// it. The game always has something to remember, so an empty object is damaged, too.
Json ReadValues(const std::string& path, bool& isDamaged) {
  const std::optional<std::string> text = ReadWholeFile(path);
  if (!text) {
    return {};
  }
  std::string problem = "it is empty";
  if (Json values = Json::Parse(*text, &problem); values.IsObject() && !values.IsEmpty()) {
    return values;
  }
  Log(LogKind::Error, path + " can't be read: " + problem);
  std::error_code ignored;
  std::filesystem::rename(path, path + ".broken", ignored);
  isDamaged = true;
  return {};
}

Store& Values() {
  if (store) {
    return *store;
  }
  store = std::make_unique<Store>();
  store->path = Application::PersistentDataPath() + "/preferences.json";
  bool isDamaged = false;
  store->values = ReadValues(store->path, isDamaged);
  if (!HasVital(store->values)) {
    const Json copy = ReadValues(store->path + CopyEnding, isDamaged);
    if (HasVital(copy) || store->values.IsNull()) {
      store->values = copy;
      store->isChanged = !copy.IsNull();  // the next Save mends the file
    }
  }
  if (store->values.IsNull()) {
    store->values = Json::Object();
  }
  const bool isWrongKind = store->values.Has(vitalKey);
  if ((isDamaged || isWrongKind) && !HasVital(store->values)) {
    store->values.Set(LossKey, 1);
    store->isChanged = true;
  }
  return *store;
}

void Set(std::string_view key, Json value) {
  Values().values.Set(key, std::move(value));
  Values().isChanged = true;
}

bool Write(const std::string& path, const std::string& text) {
  return ReplaceFile(path, text, IsPrivate) && CopyFile(path, path + CopyEnding);
}

/// Waits for what is being saved.
void EndSaving() {
  if (store->saving.valid() && !store->saving.get()) {
    store->isChanged = true;
    Log(LogKind::Error, "preferences can't be written to " + store->path);
  }
}

}  // namespace

Vital::Vital(const char* key) {
  vitalKey = key;
}

int GetInt(std::string_view key, int defaultValue) {
  const Json& value = Values().values[key];
  return value.IsInteger() ? value.AsInt(defaultValue) : defaultValue;
}

float GetFloat(std::string_view key, float defaultValue) {
  const Json& value = Values().values[key];
  return value.IsNumber() ? static_cast<float>(value.AsDouble()) : defaultValue;
}

std::string GetString(std::string_view key, std::string_view defaultValue) {
  const Json& value = Values().values[key];
  return std::string(value.IsText() ? value.Text() : defaultValue);
}

void SetInt(std::string_view key, int value) {
  Set(key, value);
}
void SetFloat(std::string_view key, float value) {
  Set(key, static_cast<double>(value));
}
void SetString(std::string_view key, std::string_view value) {
  Set(key, value);
}

bool HasKey(std::string_view key) {
  return Values().values.Has(key);
}

void DeleteKey(std::string_view key) {
  if (Values().values.Remove(key)) {
    Values().isChanged = true;
  }
}

void DeleteAll() {
  Values().values = Json::Object();
  Values().isChanged = true;
}

void Save() {
  if (store) {
    EndSaving();
    SaveInBackground();
    EndSaving();
  }
}

void SaveInBackground() {
  using namespace std::chrono_literals;
  if (!store || (store->saving.valid() && store->saving.wait_for(0s) != std::future_status::ready)) {
    return;
  }
  EndSaving();
  if (std::exchange(store->isChanged, false)) {
    store->saving = std::async(std::launch::async, &Write, store->path, store->values.WritePretty());
  }
}

bool WereLost() {
  return HasKey(LossKey);
}

void AcceptLoss() {
  DeleteKey(LossKey);
}

void Reload() {
  store.reset();
}

}  // namespace engine::Preferences
