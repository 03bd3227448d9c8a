// Fields, callbacks and labels that a description names, on templates that are built by hand.
#include "framework/core/event_manager.h"
#include "framework/ui/state_button.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/window_template.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Form : public BaseComponent {
 public:
  using Self = Form;
  static void Describe(WindowDescription<Self>& part) {
    part.Bind(FIELD(button), "p_btn").Click(&Self::OnUsed, false);
    part.Bind(FIELD(toggle), "p_toggle").ToggleChanged(&Self::OnUsed);
    part.Bind(FIELD(slider), "p_slider").SliderChanged(&Self::OnUsed);
    part.Bind(FIELD(input), "p_input").TextChanged(&Self::OnUsed);
    part.Bind(FIELD(state), "p_state").StateChanged(&Self::OnState);
  }
  void OnUsed() { heard.emplace_back("used"); }
  void OnState(int value) { heard.push_back("state " + std::to_string(value)); }

  std::vector<std::string> heard;
  Ref<Button> button;
  Ref<Toggle> toggle;
  Ref<Slider> slider;
  Ref<InputField> input;
  Ref<StateButton> state;
};
REGISTER_PART(Form);

class Badge : public BaseComponent {
 public:
  using Self = Badge;
  static void Describe(WindowDescription<Self>& part) {
    part.Bind(FIELD(name), "p_text_name").Label("");
    part.Bind(FIELD(button), "p_btn").Click(&Self::Release).Optional();
    part.Child<Text>("p_text_extra").Optional().Label("id_extra");
  }
  Ref<Text> name;
  Ref<Button> button;
};
REGISTER_PART(Badge);

class Card : public BaseComponent {
 public:
  using Self = Card;
  static void Describe(WindowDescription<Self>& part) {
    part.Bind(FIELD(name), "p_text_name");
    part.Bind(FIELD(badge), "p_badge");
  }
  Ref<Text> name;
  Ref<Badge> badge;
};
REGISTER_PART(Card);

class FieldBinding : public WindowTest {
 protected:
  static SceneObject& Below(SceneObject& parent, const char* name) {
    return SceneObject::CreateRect(name, &parent.Place());
  }
  template <class T>
  static T& FromDefaultTemplate() {
    return *Instantiate(*WindowTemplates::Of(*WindowCatalogue::Find(typeid(T)), 600)).template Get<T>();
  }

  SceneObject& top = SceneObject::CreateRect("top");
};

}  // namespace

TEST_F(FieldBinding, OfTwoObjectsWithOneNameTheOuterOrLaterOneCounts) {
  SceneObject& outer = Below(top, "same");
  Below(outer, "same");
  Below(Below(top, "first"), "twin");
  SceneObject& later = Below(Below(top, "second"), "twin");
  const auto& helper = top.Add<BaseComponent>();
  EXPECT_EQ(helper.GetTransformWithUniqueName("same"), &outer.Place());
  EXPECT_EQ(helper.GetTransformWithUniqueName("twin"), &later.Place());
  EXPECT_EQ(helper.GetTransformWithUniqueName(Below(top, "too late").Name()), nullptr);
}

TEST_F(FieldBinding, AnInnerPartDoesNotTakeAFieldAway) {
  const Card& card = FromDefaultTemplate<Card>();
  EXPECT_NE(card.name, card.badge->name);
}

TEST_F(FieldBinding, FeedingBindsAPartThatHasNeverBeenActive) {
  top.SetActive(false);
  auto& text = Below(top, "p_text_name").Add<Text>();
  text.SetText("placeholder");
  auto& badge = top.Add<Badge>();
  EXPECT_FALSE(badge.name);
  badge.FeedData(1);
  EXPECT_EQ(badge.name, &text);
  EXPECT_EQ(text.GetText(), "") << "an empty key clears the text";
  EXPECT_THAT(problems, testing::IsEmpty()) << "what is optional may be missing";
}

TEST_F(FieldBinding, WhatIsRequiredAndMissingIsReported) {
  Below(top, "p_text_name");
  top.Add<Badge>();
  EXPECT_THAT(std::exchange(problems, {}),
              ElementsAre(HasSubstr("Badge::name cannot find component(engine.Text) in p_text_name"),
                          HasSubstr("SerializationAttribute Only Support Text Currently.name")));
  top.Add<Form>();
  EXPECT_THAT(problems, testing::IsSupersetOf(
                            {HasSubstr("button found no object named p_btn"),
                             HasSubstr("Form-ButtonClickedCallbackAttribute, Button Property Only"),
                             HasSubstr("Form-StateValueChangedCallbackAttribute, State Property Only")}));
}

TEST_F(FieldBinding, ControlsRaiseTheirEventsBeforeTheyCallTheirOwner) {
  Form& form = FromDefaultTemplate<Form>();
  const Delegate<void(const IEvent&)> listener = [&form](const IEvent& event) {
    form.heard.push_back(event.GetEventType() +
                         (static_cast<const UIEvent&>(event).playSFX ? " loud" : " quiet"));
  };
  for (const char* name : {UIButtonClickEvent::NAME, UIToggleOnEvent::NAME}) {
    EventManager::Instance().AddListener(name, listener);
  }
  form.Bind();  // a second time attaches nothing
  form.button->Click();
  form.toggle->SetIsOn(true);
  form.toggle->SetIsOn(false);
  form.slider->SetValue(0.5f);
  form.input->SetText("a");
  form.state->useRotation = true;
  form.state->Rotation = {0, 180};
  form.state->ChangeState();
  EXPECT_THAT(form.heard, ElementsAre("UIButtonClickEvent quiet", "used", "UIToggleClickEvent loud", "used",
                                      "used", "used", "used", "state 1"));
  for (const char* name : {UIButtonClickEvent::NAME, UIToggleOnEvent::NAME}) {
    EventManager::Instance().RemoveListener(name, listener);
  }
}
