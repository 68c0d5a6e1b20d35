/*
 * Keeps one component on a scene object of its own, made persistent before the component is added,
 * and hands it to later callers.
 */
#include "src/core/CoroutineHandler.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(CoroutineHandler)

CoroutineHandler& CoroutineHandler::instance() {
  if (!Instance || Instance->IsDestroyed()) {
    SceneObject& object = SceneObject::Create("CoroutineHandler");
    Scenes::MakePersistent(object);
    Instance = object.Add<CoroutineHandler>();
  }
  return *Instance;
}

}  // namespace tovrik
