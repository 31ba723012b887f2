#pragma once

#include <boost/signals2/connection.hpp>
#include <boost/signals2/signal.hpp>

// How parts meet that must not know each other. Slots run in the order in which they were connected, on the emitting
// thread. One that joins during an emission runs from the next one on; one that left is not called any more.
template <typename Signature>
using Signal = boost::signals2::signal<Signature>;

using Connection = boost::signals2::connection;
// Ends with its owner: a member of every listener that may die before the process.
using ScopedConnection = boost::signals2::scoped_connection;
