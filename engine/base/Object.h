#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <map>
#include <string>
#include <utility>

namespace engine {

template <class T>
class Weak;

// Whatever is shared by counted references. `Ref<T>` owns, `T*` and `T&` borrow for the length of a call,
// `Weak<T>` becomes null when the object dies. Objects belong to the engine thread.
class Object {
 public:
  // For an object that is not on the heap: it starts with a reference that nobody drops.
  enum Storage { Static };

  Object();
  explicit Object(Storage) : references_(1) {}
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  void retain() const { ++references_; }
  void release() const {
    if (--references_ == 0) destroy();
  }
  int referenceCount() const { return references_; }

  // How many heap objects of each class are alive. Empty in a release build.
  static std::map<std::string, int> census();

 private:
  template <class T>
  friend class Weak;

  // Outlives the object for as long as a `Weak` asks after it.
  struct Lifeline {
    std::atomic<int> holders{1};
    bool alive = true;
    void drop();
  };

  Lifeline* lifeline() const;
  void destroy() const;

  mutable int references_ = 0;
  mutable Lifeline* lifeline_ = nullptr;
};

// With its namespaces; for messages.
std::string classNameOf(const Object& object);

// An owning reference.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object_(object) {
    if (object_) object_->retain();
  }
  Ref(const Ref& other) : Ref(other.object_) {}
  Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}
  ~Ref() {
    if (object_) object_->release();
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }

  T* get() const { return object_; }
  T* operator->() const { return object_; }
  T& operator*() const { return *object_; }
  // Borrowing needs no ceremony: a `Ref` goes wherever a pointer is asked for.
  operator T*() const { return object_; }
  void reset() { *this = nullptr; }

 private:
  T* object_ = nullptr;
};

// A reference that does not keep its object alive. A worker may carry one; only the engine thread opens it.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  Weak(T* object) : Weak(object, object) {}
  template <class U>
  requires std::convertible_to<U*, T*> Weak(const Ref<U>& object) : Weak(object.get()) {}
  // `part` is something that lives as long as `owner`, such as an interface that it implements.
  Weak(const Object* owner, T* part) : object_(part), lifeline_(owner ? owner->lifeline() : nullptr) {
    if (lifeline_) ++lifeline_->holders;
  }
  Weak(const Weak& other) : object_(other.object_), lifeline_(other.lifeline_) {
    if (lifeline_) ++lifeline_->holders;
  }
  Weak(Weak&& other) noexcept : object_(other.object_), lifeline_(std::exchange(other.lifeline_, nullptr)) {}
  ~Weak() {
    if (lifeline_) lifeline_->drop();
  }
  Weak& operator=(Weak other) noexcept {
    std::swap(object_, other.object_);
    std::swap(lifeline_, other.lifeline_);
    return *this;
  }

  T* get() const { return lifeline_ && lifeline_->alive ? object_ : nullptr; }
  Ref<T> lock() const { return get(); }
  T* operator->() const { return get(); }
  explicit operator bool() const { return get() != nullptr; }
  bool operator==(const T* object) const { return get() == object; }
  void reset() { *this = nullptr; }

 private:
  T* object_ = nullptr;
  Object::Lifeline* lifeline_ = nullptr;
};

// Constructs an object without running its `init`.
template <class T, class... Args>
Ref<T> construct(Args&&... args) {
  return new T(std::forward<Args>(args)...);
}

// Constructs an object and runs `init(args)`; null when that answers false.
template <class T, class... Args>
Ref<T> make(Args&&... args) {
  Ref<T> object = construct<T>();
  if (!object->init(std::forward<Args>(args)...)) return nullptr;
  return object;
}

// The object as a `T`; null for null and for another class.
template <class T>
T* as(Object* object) {
  return dynamic_cast<T*>(object);
}
template <class T>
const T* as(const Object* object) {
  return dynamic_cast<const T*>(object);
}

// Wraps a callback so that it does nothing once `owner` is dead (answering zero or false), and holds `owner`
// while it runs.
template <class Function>
auto guard(const Object* owner, Function function) {
  return [weak = Weak<const Object>(owner), function = std::move(function)]<class... Args>(
             Args&&... args) mutable -> std::invoke_result_t<Function&, Args...> {
    const Ref<const Object> held = weak.lock();
    if (held) return function(std::forward<Args>(args)...);
    return std::invoke_result_t<Function&, Args...>();
  };
}

}  // namespace engine
