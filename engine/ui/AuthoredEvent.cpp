/*
 * Runs a template's call by name: without a target nothing happens, a failed call logs a warning.
 */
#include "engine/ui/AuthoredEvent.h"

#include "engine/base/Log.h"

namespace engine {

void AuthoredCall::Run(const std::string& told) const {
  if (target && !target->Call(operation, argument.empty() ? told : argument))
    Log::Warning(target->Path() + " has no operation \"" + operation + "\"");
}

}  // namespace engine
