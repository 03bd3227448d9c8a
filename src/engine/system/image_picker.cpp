// Choosing a picture on Linux: through the desktop's own file dialog, if one of the usual ones is installed.
#include "engine/system/image_picker.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/frame.h"
#include "engine/scene/scene_object.h"

namespace engine {

namespace {

struct Answer {
  std::string object;
  std::string function;
  std::string path;
};

std::mutex answersLock;
std::vector<Answer> answers;
std::atomic<bool> isAsking = false;

void Deliver() {
  std::vector<Answer> arrived;
  {
    std::lock_guard guard(answersLock);
    arrived.swap(answers);
  }
  for (const Answer& answer : arrived) {
    if (const Ref<SceneObject> object = FindActive(answer.object)) {
      object->Send(answer.function, answer.path);
    }
  }
}

const FrameTask deliver(Phase::Input, &Deliver);

/// Waits for the dialog. The commands are fixed; nothing of the request becomes a part of them.
std::string AskForFile() {
  if (const char* file = std::getenv("GAME_PICTURE")) {
    return file;  // for written scenarios, which have nobody to ask
  }
  constexpr const char* Dialog =
      "if command -v zenity >/dev/null; then "
      "zenity --file-selection --file-filter='*.png *.PNG *.jpg *.JPG *.jpeg *.JPEG'; "
      "else kdialog --getopenfilename ~ '*.png *.PNG *.jpg *.JPG *.jpeg *.JPEG'; fi 2>/dev/null";
  std::string path;
  if (FILE* output = popen(Dialog, "r")) {
    char line[4096] = "";
    if (std::fgets(line, sizeof(line), output) != nullptr) {
      path = line;
      path.erase(path.find_last_not_of("\r\n") + 1);
    }
    pclose(output);
  }
  return path;
}

}  // namespace

bool HasImagePicker() {
  return std::getenv("GAME_PICTURE") != nullptr ||
         std::system("command -v zenity >/dev/null || command -v kdialog >/dev/null") == 0;
}

bool IsImagePickerOpen() {
  return isAsking;
}

void OpenImagePicker(const ImagePickerRequest& request) {
  if (isAsking.exchange(true)) {
    return;  // the dialog takes its time to appear, and players tap again
  }
  std::thread([object = request.gameobject, function = request.function] {
    std::string path = AskForFile();
    isAsking = false;
    std::lock_guard guard(answersLock);
    answers.push_back({object, function, std::move(path)});
  }).detach();
}

}  // namespace engine
