// The device's dialog for choosing a picture or taking one.
#pragma once

#include <string>

namespace engine {

/// What the dialog gets. The answer is the message `function`, with the picture's path as a text, to the
/// object of that name; an empty path means that there is no picture.
struct ImagePickerRequest {
  enum class Type { Capture = 0, Pick = 1 };

  Type type = Type::Pick;
  int width = 0;
  int height = 0;
  std::string gameobject;
  std::string function;
  std::string url;
  std::string token;
  std::string language_permission_desc;
  std::string language_permission_failed;
  std::string language_confirm;
};

/// On a desktop the dialog is a program of its own, which may not be installed.
bool HasImagePicker();

/// Whether the dialog waits for the player: it may lie behind the game.
bool IsImagePickerOpen();

/// Returns at once; the answer comes in a later frame. Does nothing while the dialog is open.
void OpenImagePicker(const ImagePickerRequest& request);

}  // namespace engine
