// Gathering what a frame shows.
#include "engine/render/draw_list.h"

#include <sstream>

namespace engine {

namespace {

/// In the order of being shown. Entries of what was hidden meanwhile are null until the list is next walked.
/// Never destroyed: objects of static storage may still be hidden after everything else has ended.
std::vector<Drawable*>& Shown() {
  static std::vector<Drawable*>& shown = *std::make_unique<std::vector<Drawable*>>().release();
  return shown;
}

}  // namespace

Drawable::~Drawable() {
  Hide();
}

void Drawable::Show() {
  if (_place < 0) {
    _place = static_cast<int>(Shown().size());
    Shown().push_back(this);
  }
}

void Drawable::Hide() {
  if (_place >= 0) {
    Shown()[static_cast<size_t>(_place)] = nullptr;
    _place = -1;
  }
}

void Drawable::DrawAll(DrawList& list) {
  std::vector<Drawable*>& shown = Shown();
  std::erase(shown, nullptr);
  for (size_t i = 0; i < shown.size(); ++i) {
    shown[i]->_place = static_cast<int>(i);
  }
  for (size_t i = 0; i < shown.size(); ++i) {  // drawing one may show or hide others
    if (shown[i] != nullptr) {
      shown[i]->Draw(list);
    }
  }
}

std::string DrawList::Describe() const {
  std::ostringstream text;
  for (const DrawItem& item : _items) {
    text << item.name << ": layer " << item.layer << ", order " << item.sortingLayer << '/'
         << item.sortingOrder << ", triangles " << item.indices.size() / 3;
    if (item.texture != nullptr) {
      text << ", texture " << item.texture->Name();
    }
    if (item.material != nullptr && !item.material->Name().empty()) {
      text << ", material " << item.material->Name();
    }
    if (item.clip) {
      text << ", clipped to " << item.clip->x << ' ' << item.clip->y << ' ' << item.clip->width << ' '
           << item.clip->height;
    }
    text << '\n';
  }
  return text.str();
}

}  // namespace engine
