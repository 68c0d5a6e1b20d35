// Makes room, and a fresh start where downloaded content is damaged.
#pragma once

namespace tovrik {

// Deletes all downloaded content. It arrives again on the way from the title to home.
void ClearContent();
void ClearContentAndRestart();  // from the title

}  // namespace tovrik
