#pragma once

#include "engine/core/JsonFwd.h"

// The only way to RapidJSON. A wrong member type or a missing member throws std::logic_error("rapidjson exception")
// everywhere, so a reader of foreign JSON catches that once, close by.

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
