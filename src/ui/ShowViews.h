// A few views that all stay, such as the rows of a short list.
#pragma once

#include "src/core/Common.h"

namespace tovrik {

// Shows `count` of them; those that are missing are copied from the template, which itself is hidden. What a
// longer list has left over waits, hidden, for the next one.
template <class View>
void ShowViews(std::vector<Ref<View>>& views, size_t count, SceneObject& base, Ref<SceneObject> parent = {}) {
  base.SetActive(false);
  while (views.size() < count)
    views.push_back(base.Copy(parent ? parent : base.Parent()).template Get<View>());
  for (size_t i = 0; i < views.size(); ++i) views[i]->Owner().SetActive(i < count);
}

}  // namespace tovrik
