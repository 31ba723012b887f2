#pragma once

#include "engine/scenefile/SceneFile.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Creates an empty widget of a type such as "Button", for copies. If SceneFile::setFactory() has replaced the class for
// this type, the new class is used.
template <typename T>
RefPtr<Widget> emptyWidget(const std::string& type) {
    if (const RefPtr<T> made = as<T>(SceneFile::createNode(type)))
        return made;
    return makeAndInit<T>();
}

} // namespace engine
