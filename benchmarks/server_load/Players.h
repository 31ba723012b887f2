#pragma once

// Plays with 500 clients on this port for 30 seconds. Half of them open their own tables, half join existing ones.
// Prints the figures with their limits. Returns true if all limits were kept.
bool playWithManyClients(int port);
