#pragma once
// Streams over memory.

#include "platform/com/Unknown.h"

// Works on the memory itself, which grows with it. A null handle makes new memory.
HRESULT CreateStreamOnHGlobal(HGLOBAL memory, BOOL deleteOnRelease, IStream** stream);
HRESULT GetHGlobalFromStream(IStream* stream, HGLOBAL* memory);
// Copies the data.
IStream* SHCreateMemStream(const BYTE* data, UINT size);
