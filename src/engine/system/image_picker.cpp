// Choosing a picture on Linux: through the desktop's own file dialog, if one of the usual ones is installed.
#include "engine/system/image_picker.h"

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
  constexpr const char* Dialogs[] = {
      "command -v zenity >/dev/null && zenity --file-selection --file-filter='*.png *.jpg *.jpeg' "
      "2>/dev/null",
      "command -v kdialog >/dev/null && kdialog --getopenfilename ~ '*.png *.jpg *.jpeg' 2>/dev/null"};
  for (const char* dialog : Dialogs) {
    if (FILE* output = popen(dialog, "r")) {
      char line[4096] = "";
      const bool hasLine = std::fgets(line, sizeof(line), output) != nullptr;
      pclose(output);
      if (hasLine) {
        std::string path = line;
        path.erase(path.find_last_not_of("\r\n") + 1);
        return path;
      }
    }
  }
  return "";
}

}  // namespace

void OpenImagePicker(const ImagePickerRequest& request) {
  std::thread([object = request.gameobject, function = request.function] {
    std::string path = AskForFile();
    std::lock_guard guard(answersLock);
    answers.push_back({object, function, std::move(path)});
  }).detach();
}

}  // namespace engine
