#pragma once

// Plays with 500 clients on that port for 30 seconds: half of them open tables of their own, half join what is there.
// Prints what they saw beside its limit; true when all limits were kept.
bool playWithManyClients(int port);
