// TutorialParam: what the one who starts a sequence tells its nodes.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class TutorialParam {
 public:
  static constexpr const char* PARAM_JOB_ID = "jobId";  // the job that a "job" node points at

  static void SetLongParam(const std::string& key, int64_t value) { Values()[key] = value; }
  /// 0 when nobody has set it.
  static int64_t GetLongParam(const std::string& key) {
    const auto found = Values().find(key);
    return found == Values().end() ? 0 : found->second;
  }

 private:
  static std::map<std::string, int64_t>& Values() {
    static std::map<std::string, int64_t> values;
    return values;
  }
};
