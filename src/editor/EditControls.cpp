/*
 * Registers the editor's seven panel classes with the engine as components, one macro line for
 * each.
 */
#include "src/editor/EditControls.h"

#include "engine/core/ComponentType.h"

namespace tovrik {

ENGINE_COMPONENT(EditHeader)
ENGINE_COMPONENT(EditStepMenu)
ENGINE_COMPONENT(EditObjectMenu)
ENGINE_COMPONENT(EditLayers)
ENGINE_COMPONENT(EditPosing)
ENGINE_COMPONENT(EditFigureView)
ENGINE_COMPONENT(EditTakePhoto)

}  // namespace tovrik
