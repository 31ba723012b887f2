#pragma once

#include "engine/scenefile/SceneFile.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Creates an empty widget of the class that scene files use for this type.
template <typename T>
RefPtr<Widget> emptyWidget(const std::string& type) {
    if (const RefPtr<T> made = as<T>(SceneFile::createNode(type)))
        return made;
    return makeAndInit<T>();
}

} // namespace engine
