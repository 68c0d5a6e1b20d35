// A plain list of item views made from a template.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

class CustomScrollView : public Component {
 public:
  class ITEM : public Component {
   public:
    virtual void onInit() {}

    Ref<CustomScrollView> _panel;  // the list that it is in

    // ---- No screen calls these ----
    virtual void onStart() {}
    virtual void onRemove() {}
    Ref<SceneObject> GetSceneObject() const { return Owner(); }
    void CallStart() { onStart(); }

   private:
    ENGINE_DESCRIBE(ITEM, Component, _panel)
  };

  // None without a template.
  template <std::derived_from<ITEM> T>
  Ref<T> AddItem() {
    if (!_src_item) return nullptr;
    T& item = _src_item->Copy(_content).template GetOrAdd<T>();
    Enter(item);
    return item;
  }
  const std::vector<Ref<ITEM>>& GetItemList() const { return _item_list; }
  void ClearAll();
  void FitHeight(float max_height);  // to its items

  Ref<SceneObject> _content;   // all that stands in it goes with ClearAll
  Ref<SceneObject> _src_item;  // stands elsewhere, below something that is hidden

  // ---- No screen calls these ----
  void Startup(Ref<SceneObject> content, Ref<SceneObject> src_item);
  void SetSrcItem(Ref<SceneObject> src_item) { _src_item = src_item; }
  // The first that is a T and fits.
  template <std::derived_from<ITEM> T>
  Ref<T> GetItem(const std::function<bool(T&)>& fits) const {
    for (const Ref<ITEM>& item : _item_list)
      if (const Ref<T> found = item.As<T>(); found && fits(*found)) return found;
    return nullptr;
  }
  void RemoveItem(Ref<ITEM> item);

 private:
  void Enter(ITEM& item);
  std::vector<Ref<ITEM>> _item_list;

  ENGINE_DESCRIBE(CustomScrollView, Component, _content, _src_item)
};

}  // namespace tovrik
