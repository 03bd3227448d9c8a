// Every window and part binds all fields of its real template, hidden ones too. tests/windows looks at them
// with data.
#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/system/application.h"
#include "engine/ui/input_field.h"
#include "engine/ui/typed_text.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "game/shell/window_stage.h"

namespace {

/// What binding and the reading of templates report. Windows also miss the player and the scene here.
bool IsBindingProblem(std::string_view text) {
  constexpr std::array Signs{"cannot find component",
                             "found no object named",
                             "Property Only",
                             "Only Support Text",
                             "template \"",
                             "not find cellSource",
                             "has no TableViewBox",
                             "Create UI Failed",
                             "toggle table cell",
                             "(in Layout",
                             "(in Graphic"};
  const bool isOfBundle = text.find("no asset \"city/") != text.npos;  // the stage has only the package
  return !isOfBundle &&
         std::ranges::any_of(Signs, [text](const char* sign) { return text.find(sign) != text.npos; });
}

/// Fields that went to an object of an inner part because that part has one of the same name.
std::vector<std::string> FieldsLostToParts(AttributeHelper& owner, const ClassDescription& description) {
  std::vector<std::string> lost;
  for (const FieldDescription& field : description.fields) {
    const std::string& name = field.value.UniqueName;
    if (name.starts_with("pane_") || field.Locate(owner) == nullptr) {
      continue;  // nothing is bound to a pane without a name, and a tab without a page has no object
    }
    const engine::Transform* found = owner.GetTransformWithUniqueName(name);
    for (auto* around = found ? found->Parent() : nullptr;
         around && around->IsChildOf(owner.Place()) && around != &owner.Place(); around = around->Parent()) {
      const auto* part = around->Object().Get<AttributeHelper>();
      const ClassDescription* inner = part ? WindowCatalogue::Find(typeid(*part)) : nullptr;
      if (inner != nullptr && inner->Find(name) != nullptr) {
        lost.push_back(name + " of " + inner->name);
      }
    }
  }
  return lost;
}

class EveryTemplate : public testing::TestWithParam<std::pair<int, int>> {
 protected:
  EveryTemplate() {
    engine::Screen::SetSize(GetParam().first, GetParam().second);
    engine::Application::SetPackagePath("content/package");
    engine::Application::SetPersistentDataPath(testing::TempDir() + "every_template_" +
                                               std::to_string(getpid()));
    NLogger::SetSeverity(0);  // the game's own hook comes with its first use, and this one after it
    engine::SetLogHook([this](engine::LogKind, std::string_view text, std::string_view) {
      if (IsBindingProblem(text)) {
        problems.emplace_back(text);
      }
    });
    WindowTemplates::Clear();
    SetUpWindowStage();
  }
  ~EveryTemplate() override {
    TearDownWindowStage();
    engine::SetLogHook({});
    std::filesystem::remove_all(engine::Application::PersistentDataPath());
  }

  /// Binds all below the object, hidden parts too, and lets it be laid out.
  void Check(engine::SceneObject& object, const std::string& name) {
    for (AttributeHelper* part : object.GetAllInChildren<AttributeHelper>(true)) {
      part->Bind();
      if (const ClassDescription* description = WindowCatalogue::Find(typeid(*part))) {
        EXPECT_THAT(FieldsLostToParts(*part, *description), testing::IsEmpty()) << description->name;
      }
    }
    engine::Step(1 / 60.f);
    EXPECT_THAT(std::exchange(problems, {}), testing::IsEmpty()) << name;
  }

  /// A window is not opened here: its sample needs a player, whom only tests/windows has.
  void CheckTemplate(const ClassDescription& description, float width) {
    engine::Transform* layer = UIManager::Instance().GetRootForType(UIMediatorType::Dialog);
    const Ref<engine::SceneObject> copy =
        &engine::Instantiate(*WindowTemplates::Of(description, width), layer);
    Check(*copy, description.name);
    engine::DestroyNow(copy);
  }

  std::vector<std::string> problems;
};

TEST_P(EveryTemplate, AllWindowsBindTheirFields) {
  const auto windows = WindowCatalogue::AllWindows();
  ASSERT_GT(windows.size(), 80u);
  for (const ClassDescription* window : windows) {
    CheckTemplate(*window, 0);
  }
}

TEST_P(EveryTemplate, AllCellsAndPartsBindTheirFields) {
  for (const ClassDescription* part : WindowCatalogue::AllParts()) {
    CheckTemplate(*part, 600);
  }
}

TEST_P(EveryTemplate, FieldsShowTheAccentsOfTheirFirstLine) {
  const ClassDescription* window = WindowCatalogue::FindWindow("MailComposeUIMediator");
  engine::Transform* layer = UIManager::Instance().GetRootForType(UIMediatorType::Dialog);
  const Ref<engine::SceneObject> copy = &engine::Instantiate(*WindowTemplates::Of(*window, 0), layer);
  for (engine::InputField* field : copy->GetAllInChildren<engine::InputField>()) {
    field->SetText("\u1EC4");
    engine::Step(1 / 60.f);
    engine::Text& text = *field->textComponent;
    const float top = text.CachedTextGenerator().Vertices().front().position.y / text.PixelsPerUnit();
    EXPECT_LE(top, text.Object().GetInParents<engine::TypedView>()->Seen(text).YMax())
        << field->Object().Name();
  }
  engine::DestroyNow(copy);
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryTemplate,
                         testing::Values(std::pair(1280, 720), std::pair(2400, 1080)));

}  // namespace
