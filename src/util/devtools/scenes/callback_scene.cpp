// The development scene of callbacks: one that is kept costs no allocation, and what a call through a base
// class reaches.
#include "engine/scene/component.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"

namespace {

struct A {
  virtual ~A() = default;
  virtual void F() const { NLogger::Log("A.F"); }
};

struct B : A {
  void F() const override { NLogger::Log("B.F"); }
};

/// Hides A's F without overriding it: a template never overrides.
struct C : A {
  template <class = void>
  void F() const {
    NLogger::Log("C.F");
  }
};

}  // namespace

class TestGC : public engine::Component {
 public:
  void OnFrame() override { Do(_callback); }

  void OnEnable() override {
    const A a;
    const B b;
    const C c;
    NLogger::Log("明确类型引用对象");  // objects referenced by their own type
    a.F();
    b.F();
    c.F();
    NLogger::Log("有些时候会使用基类型引用对象");  // objects referenced by their base type
    for (const A* object : std::initializer_list<const A*>{&a, &b, &c}) {
      object->F();
    }
  }

 private:
  using Callback = Delegate<void(ServiceResult)>;

  static void Do(const Callback& callback) {
    if (callback) {
      callback(ServiceResult::Sent);
    }
  }

  const Callback _callback = [](ServiceResult) {};
};

REGISTER_COMPONENT(TestGC);
