// What the app and its servers must agree on. A build for other servers sets its own values with
// -DTOVRIK_TOKEN_SALT=\"...\" -DTOVRIK_SHARED_PASSWORD=\"...\"; these belong to the local server.
#pragma once

// Goes into the hash by which the game server knows a registered device: 20 lower-case letters and digits.
#ifndef TOVRIK_TOKEN_SALT
#define TOVRIK_TOKEN_SALT "q7w2mz9kx4hv1tn8rb5c"
#endif

// Wraps the user file and the switch server's reply: 8 letters and digits. Files that are already on devices
// can be read with no other.
#ifndef TOVRIK_SHARED_PASSWORD
#define TOVRIK_SHARED_PASSWORD "Tv4rK9mZ"
#endif
