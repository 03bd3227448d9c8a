// What canvases draw, however their widgets come and go.
#include "engine/ui/canvas.h"

#include <gmock/gmock.h>

#include "engine/ui/image.h"
#include "ui/widget_fixture.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Each test changes the tree of widgets and compares the whole list of names that DrawAll yields,
// in drawing order. A widget that is missing, left over or out of place fails alike.
class CanvasTest : public WidgetTest {
 protected:
  static std::vector<std::string> Drawn() {
    DrawList list;
    Drawable::DrawAll(list);
    std::vector<std::string> names;
    for (const DrawItem& item : list.Items()) {
      names.emplace_back(item.name);
    }
    return names;
  }
};

TEST_F(CanvasTest, DrawsWhateverIsThereAtTheMoment) {
  Add<Image>("first");
  Image& box = Add<Image>("box");
  Image& inner = Add<Image>("inner", {50, 50}, &box.Place());
  EXPECT_THAT(Drawn(), ElementsAre("first", "box", "inner"));
  box.Object().SetActive(false);
  EXPECT_THAT(Drawn(), ElementsAre("first"));
  // Changes made below a hidden parent show nothing at once, but have to count when the parent
  // returns: then "late" appears and "inner" doesn't.
  inner.Object().SetActive(false);  // unseen, below what is hidden
  Add<Image>("late", {50, 50}, &box.Place());
  EXPECT_THAT(Drawn(), ElementsAre("first"));
  box.Object().SetActive(true);
  EXPECT_THAT(Drawn(), ElementsAre("first", "box", "late"));
  inner.Object().SetActive(true);
  inner.Place().SetAsLastSibling();
  EXPECT_THAT(Drawn(), ElementsAre("first", "box", "late", "inner"));
  // Once out of the box, "inner" is drawn last and outlives the box, which takes only "late" with
  // it.
  inner.Place().SetParent(&canvas->Place());
  box.Place().SetAsFirstSibling();
  EXPECT_THAT(Drawn(), ElementsAre("box", "late", "first", "inner"));
  DestroyNow(&box.Object());
  EXPECT_THAT(Drawn(), ElementsAre("first", "inner"));
}

TEST_F(CanvasTest, WidgetsOfACanvasInsideBelongToTheOuterOneUnlessItSortsItself) {
  Canvas& window = Add<Canvas>("window");
  Image& picture = Add<Image>("picture", {50, 50}, &window.Place());
  Add<Image>("above");
  EXPECT_THAT(Drawn(), ElementsAre("picture", "above"));
  // The window still stands before "above" among its siblings; only the sorting of its own brings
  // its picture on top.
  window.SetOverrideSorting(true);
  EXPECT_THAT(Drawn(), ElementsAre("above", "picture"));
  Add<Image>("label", {50, 50}, &picture.Place());  // drawn next by whoever draws the window then
  window.SetEnabled(false);
  EXPECT_THAT(Drawn(), ElementsAre("picture", "label", "above"));
  // Added while the window's canvas is off, "price" still has to vanish with the picture after the
  // canvas is on again.
  Add<Image>("price", {50, 50}, &picture.Place());
  EXPECT_THAT(Drawn(), ElementsAre("picture", "label", "price", "above"));
  window.SetEnabled(true);
  DestroyNow(&picture.Object());
  EXPECT_THAT(Drawn(), ElementsAre("above"));
}

}  // namespace
}  // namespace engine
