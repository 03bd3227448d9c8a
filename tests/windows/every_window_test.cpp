// Every registered window, opened with its sample for the seasoned player, on three screens.
//
//   WINDOWS='Training*,DismissUIMediator' ctest -L windows -R EveryWindow     only these
#include "engine/screen.h"
#include "engine/system/system_info.h"
#include "support/story.h"
#include "windows/window_shares.h"

namespace {

struct Device {
  const char* name;
  const char* model;
  int width;
  int height;
  bool isPlayerRich = false;  // so that counts show their separators; on the others he lacks things
};
constexpr Device Devices[] = {
    {"Plain", "", 1280, 720, true}, {"Notched", "notched_phone", 1560, 720}, {"Tablet", "", 1280, 960}};

constexpr size_t Shares = 4;

class EveryWindow : public Story, public testing::WithParamInterface<std::tuple<Device, size_t>> {
 protected:
  void SetUp() override {
    const auto& [device, share] = GetParam();
    windows = WindowShares::Get(share, Shares);
    if (windows.empty()) {
      GTEST_SKIP() << "the other shares have all windows";
    }
    engine::Screen::SetSize(device.width, device.height);
    engine::SystemInfo::SetDeviceModel(device.model);
    Story::SetUp();
  }

  std::vector<const ClassDescription*> windows;
};

TEST_P(EveryWindow, HasNoFault) {
  if (std::get<0>(GetParam()).isPlayerRich) {
    WindowTour::MakeRich(player);
  }
  std::string faults;
  for (const ClassDescription* window : windows) {
    for (const WindowFault& fault : WindowTour::Visit(player, *window)) {
      faults += fault.ToString() + '\n';
    }
  }
  EXPECT_TRUE(faults.empty()) << faults << "`./play --gallery FOLDER NAME` shows a window.";
}

INSTANTIATE_TEST_SUITE_P(, EveryWindow,
                         testing::Combine(testing::ValuesIn(Devices), testing::Range<size_t>(0, Shares)),
                         [](const auto& info) {
                           return std::get<0>(info.param).name + std::to_string(std::get<1>(info.param) + 1);
                         });

}  // namespace
