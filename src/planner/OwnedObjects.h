#pragma once
// Reads objects that have one owner. Data from elsewhere may name an object twice; whoever took it over both times
// would delete it twice, so that counts as damage.

#include "platform/platform.h"

std::unique_ptr<CObject> ReadOwnedObject(CArchive& archive, const CRuntimeClass* expected); // null was stored

template <class Class>
std::unique_ptr<Class> ReadOwned(CArchive& archive, const CRuntimeClass* expected)
{
    return std::unique_ptr<Class>(static_cast<Class*>(ReadOwnedObject(archive, expected).release()));
}
