#pragma once
// Is an object of one of these classes, or derived from one? By name, for classes that this code does not depend on.

#include <initializer_list>
#include <string_view>

#include "platform/platform.h"

inline bool IsOfClass(const CObject* object, std::initializer_list<std::string_view> names)
{
    if (!object)
        return false;
    for (const CRuntimeClass* runtimeClass = object->GetRuntimeClass(); runtimeClass;
         runtimeClass = runtimeClass->m_pBaseClass)
        for (std::string_view name : names)
            if (name == runtimeClass->m_lpszClassName)
                return true;
    return false;
}

inline bool IsOfClass(const CObject* object, std::string_view name)
{
    return IsOfClass(object, {name});
}
