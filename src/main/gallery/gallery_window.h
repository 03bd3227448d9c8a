// GalleryWindow: shows the parts that all windows share, filled from the sample tables, for whoever works on
// them. No feature opens one:
//
//   ./play --window IconGallery        also CostGallery, ControlGallery, NoticeGallery
//
// A window that stands alone lacks the pictures that the game downloads: the game itself shows IconGallery.
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/widgets.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/toast_module.h"
#include "game/ui/widgets/template_creator.h"

class GalleryWindow : public UIMediator {
 public:
  void OnClose(const std::shared_ptr<UIParameter>&) override { CallBaseComponentsRelease(); }

 protected:
  /// The number of the row with that text id; 0 when the table has none.
  template <class Config>
  static int32_t IdOf(const Config& table, const std::string& id) {
    const auto* row = table.Find(id);
    return row ? row->InternalId : 0;
  }

  /// One more of a hidden part, beside it.
  template <class Part>
  static Part& CopyOf(const Ref<Part>& part) {
    TemplateCreator<Part> creator;
    creator.SetTemplate(part);
    return *creator.Create();
  }

  /// Shows what a part has told its window.
  static void Say(const std::string& text) { ModuleRefer::ToastModule().AddSimpleToast(text); }
};
