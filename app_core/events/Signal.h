#pragma once

#include <boost/signals2/connection.hpp>
#include <boost/signals2/signal.hpp>

// Connects parts of the program that must not know each other. Slots run on the emitting thread, in the order in which
// they were connected. A slot that is connected during an emission runs from the next one on. A disconnected slot isn't
// called any more.
template <typename Signature>
using Signal = boost::signals2::signal<Signature>;

using Connection = boost::signals2::connection;
// Disconnects when destroyed. A listener that can be destroyed before the signal must store one.
using ScopedConnection = boost::signals2::scoped_connection;
