/*
 * Defines the COM interfaces and the templates that implement and hold them. INTERFACE_ID ties
 * each interface to its id and its base; ComObject climbs those bases to answer QueryInterface,
 * while Counted deletes the object when its last reference goes. CComPtr and CComQIPtr own
 * references on the user's side. A class becomes creatable by number when a static
 * ComClassRegistration stores a maker, usually CreateComObject, for CoCreateInstance to call. An
 * object starts with one reference, so whoever makes it must pass that on or release it.
 */
#pragma once
// The ground of all COM interfaces: reference counts, interface ids, BSTR, streams, and classes made by number.

#include <atomic>
#include <type_traits>
#include <utility>

#include "platform/base/Types.h"
#include "platform/system/Time.h"

using OLECHAR = WCHAR;
using LPOLESTR = OLECHAR*;
using LPCOLESTR = const OLECHAR*;
using BSTR = OLECHAR*;
using SCODE = LONG;
using DISPID = LONG;
using LPUNKNOWN = struct IUnknown*;

// The high bit makes these values negative as an HRESULT, which is what FAILED tests for.
constexpr HRESULT STG_E_INVALIDFUNCTION = HRESULT(0x80030001);
constexpr HRESULT STG_E_ACCESSDENIED = HRESULT(0x80030005);
constexpr HRESULT STG_E_MEDIUMFULL = HRESULT(0x80030070);
constexpr HRESULT REGDB_E_CLASSNOTREG = HRESULT(0x80040154);
constexpr HRESULT CLASS_E_NOAGGREGATION = HRESULT(0x80040110);
constexpr HRESULT CO_E_CLASSSTRING = HRESULT(0x800401F3);
constexpr HRESULT RPC_E_CHANGED_MODE = HRESULT(0x80010106);
constexpr HRESULT CONNECT_E_NOCONNECTION = HRESULT(0x80040200);
constexpr HRESULT DISP_E_UNKNOWNINTERFACE = HRESULT(0x80020001);
constexpr HRESULT DISP_E_MEMBERNOTFOUND = HRESULT(0x80020003);
constexpr HRESULT DISP_E_PARAMNOTFOUND = HRESULT(0x80020004);
constexpr HRESULT DISP_E_TYPEMISMATCH = HRESULT(0x80020005);
constexpr HRESULT DISP_E_UNKNOWNNAME = HRESULT(0x80020006);
constexpr HRESULT DISP_E_BADVARTYPE = HRESULT(0x80020008);
constexpr HRESULT DISP_E_EXCEPTION = HRESULT(0x80020009);
constexpr HRESULT DISP_E_OVERFLOW = HRESULT(0x8002000A);
constexpr HRESULT DISP_E_BADINDEX = HRESULT(0x8002000B);
constexpr HRESULT DISP_E_BADPARAMCOUNT = HRESULT(0x8002000E);
constexpr HRESULT DISP_E_DIVBYZERO = HRESULT(0x80020012);

namespace platform
{

// "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx"
consteval GUID MakeGuid(const char (&text)[37])
{
    // Reads hex digits without checking them. Setting bit 32 turns a capital into a small letter,
    // so 'C' and 'c' both give 12.
    auto number = [&text](int first, int digits) {
        std::uint64_t value = 0;
        for (int i = first; i < first + digits; ++i) {
            char c = text[i];
            value = value * 16 + (c <= '9' ? c - '0' : (c | 32) - 'a' + 10);
        }
        return value;
    };
    GUID guid{std::uint32_t(number(0, 8)), std::uint16_t(number(9, 4)), std::uint16_t(number(14, 4)), {}};
    // The hyphen at 23 shifts the later bytes by one: the first two are read at 19 and 21, the
    // other six from 24 to 34.
    for (int i = 0; i < 8; ++i)
        guid.Data4[i] = std::uint8_t(number(i < 2 ? 19 + 2 * i : 20 + 2 * i, 2));
    return guid;
}

// Left undefined, so that __uuidof on an interface without INTERFACE_ID fails to compile.
template <class Interface>
struct InterfaceTraits;

}

// Gives an interface its id, as IID_Name and __uuidof(Name), and names the interface it extends.
#define INTERFACE_ID(name, base, guid)                                                                                 \
    inline constexpr IID IID_##name = platform::MakeGuid(guid);                                                        \
    template <>                                                                                                        \
    struct platform::InterfaceTraits<name> {                                                                           \
        using Base = base;                                                                                             \
        static constexpr const IID& id = IID_##name;                                                                   \
    };
#define __uuidof(name) (platform::InterfaceTraits<name>::id)

// Has no virtual destructor: an object is to be ended through Release, not by deleting an
// interface pointer. The order of the virtual methods, here and in the interfaces below, fixes
// their places in the vtable.
struct IUnknown {
    virtual HRESULT QueryInterface(REFIID iid, void** object) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

    // Takes the id from the pointer's type, so the two can't disagree.
    template <class Interface>
    HRESULT QueryInterface(Interface** object)
    {
        return QueryInterface(__uuidof(Interface), reinterpret_cast<void**>(object));
    }
};
// The void base ends the climb in ComObject::Answer.
INTERFACE_ID(IUnknown, void, "00000000-0000-0000-c000-000000000046")

struct VARIANT;
// Declared only, since IDispatch needs no more than pointers to them.
struct DISPPARAMS;
struct EXCEPINFO;
struct ITypeInfo;

struct IDispatch : IUnknown {
    virtual HRESULT GetTypeInfoCount(UINT* count) = 0;
    virtual HRESULT GetTypeInfo(UINT index, LCID locale, ITypeInfo** info) = 0;
    virtual HRESULT GetIDsOfNames(REFIID iid, LPOLESTR* names, UINT count, LCID locale, DISPID* ids) = 0;
    virtual HRESULT Invoke(DISPID member, REFIID iid, LCID locale, WORD flags, DISPPARAMS* parameters, VARIANT* result,
                           EXCEPINFO* exception, UINT* badArgument) = 0;
};
INTERFACE_ID(IDispatch, IUnknown, "00020400-0000-0000-c000-000000000046")

struct ISequentialStream : IUnknown {
    virtual HRESULT Read(void* data, ULONG size, ULONG* read) = 0;
    virtual HRESULT Write(const void* data, ULONG size, ULONG* written) = 0;
};
INTERFACE_ID(ISequentialStream, IUnknown, "0c733a30-2a1c-11ce-ade5-00aa0044773d")

enum STREAM_SEEK { STREAM_SEEK_SET, STREAM_SEEK_CUR, STREAM_SEEK_END };
enum STATFLAG { STATFLAG_DEFAULT, STATFLAG_NONAME };
// Counts on from 1, so STGTY_STREAM is 2.
enum STGTY { STGTY_STORAGE = 1, STGTY_STREAM, STGTY_LOCKBYTES, STGTY_PROPERTY };

// One 64-bit number or its two halves; with LowPart first, the halves fit a little-endian machine.
union ULARGE_INTEGER {
    struct {
        DWORD LowPart;
        DWORD HighPart;
    };
    ULONGLONG QuadPart;
};

struct STATSTG {
    LPOLESTR pwcsName;
    DWORD type;
    ULARGE_INTEGER cbSize;
    FILETIME mtime, ctime, atime;
    DWORD grfMode;
    DWORD grfLocksSupported;
    CLSID clsid;
    DWORD grfStateBits;
    DWORD reserved;
};

struct IStream : ISequentialStream {
    virtual HRESULT Seek(LARGE_INTEGER move, DWORD origin, ULARGE_INTEGER* position) = 0;
    virtual HRESULT SetSize(ULARGE_INTEGER size) = 0;
    virtual HRESULT CopyTo(IStream* target, ULARGE_INTEGER size, ULARGE_INTEGER* read, ULARGE_INTEGER* written) = 0;
    virtual HRESULT Commit(DWORD flags) = 0;
    virtual HRESULT Revert() = 0;
    virtual HRESULT LockRegion(ULARGE_INTEGER offset, ULARGE_INTEGER size, DWORD type) = 0;
    virtual HRESULT UnlockRegion(ULARGE_INTEGER offset, ULARGE_INTEGER size, DWORD type) = 0;
    virtual HRESULT Stat(STATSTG* status, DWORD flags) = 0;
    virtual HRESULT Clone(IStream** copy) = 0;
};
INTERFACE_ID(IStream, ISequentialStream, "0000000c-0000-0000-c000-000000000046")

// Holds one reference.
template <class Interface>
class CComPtr
{
public:
    CComPtr() = default;
    CComPtr(std::nullptr_t) {}
    // Adds a reference of its own, so the caller still owes the one it had. Use Attach to take
    // over a reference instead.
    CComPtr(Interface* object) : p(object)
    {
        if (p)
            p->AddRef();
    }
    CComPtr(const CComPtr& other) : CComPtr(other.p) {}
    // Takes over the other's reference without touching the count.
    CComPtr(CComPtr&& other) noexcept : p(std::exchange(other.p, nullptr)) {}
    template <class Derived>
    requires std::is_convertible_v<Derived*, Interface*> CComPtr(const CComPtr<Derived>& other) : CComPtr(other.p) {}
    ~CComPtr() { Release(); }
    // The parameter already holds its reference when the pointers swap, and it releases the old
    // object on leaving. That makes self-assignment work and lets one operator serve copies, moves
    // and plain pointers.
    CComPtr& operator=(CComPtr other) noexcept
    {
        std::swap(p, other.p);
        return *this;
    }

    // Lends the pointer without adding a reference; it must not outlive the holder unless the
    // receiver calls AddRef.
    operator Interface*() const { return p; }
    Interface& operator*() const { return *p; }
    Interface* operator->() const { return p; }
    // A place for a new reference; the old one is given back first.
    Interface** operator&()
    {
        // Without this, the callee would overwrite the pointer and its reference would leak. It
        // also means that merely taking the address empties the holder.
        Release();
        return &p;
    }

    void Release()
    {
        // Emptied before the call, so that code run by the object's end finds null here and can't
        // release twice.
        if (Interface* object = std::exchange(p, nullptr))
            object->Release();
    }
    // The caller's reference passes to this holder, with no AddRef.
    void Attach(Interface* object)
    {
        Release();
        p = object;
    }
    // The caller must now release the reference that this holder gives up.
    Interface* Detach() { return std::exchange(p, nullptr); }
    HRESULT CopyTo(Interface** target) const
    {
        if (!target)
            return E_POINTER;
        *target = p;
        if (p)
            p->AddRef();
        return S_OK;
    }
    template <class Other>
    HRESULT QueryInterface(Other** other) const
    {
        // The target is overwritten without a release, so it should hold no reference; the & of a
        // CComPtr sees to that.
        return p ? p->QueryInterface(__uuidof(Other), reinterpret_cast<void**>(other)) : E_POINTER;
    }
    // The default context of 1 is CLSCTX_INPROC_SERVER, which is declared further down.
    HRESULT CoCreateInstance(REFCLSID clsid, IUnknown* outer = nullptr, DWORD context = 1);
    // Two interfaces of one object.
    bool IsEqualObject(IUnknown* other) const;

    Interface* p = nullptr;
};

template <class Interface>
using ComPtr = CComPtr<Interface>;

// Asks any object for the interface; null when it has none.
template <class Interface>
class CComQIPtr : public CComPtr<Interface>
{
public:
    CComQIPtr() = default;
    CComQIPtr(IUnknown* object)
    {
        // QueryInterface itself adds the reference, so it goes straight into p without another
        // AddRef.
        if (object)
            object->QueryInterface(__uuidof(Interface), reinterpret_cast<void**>(&this->p));
    }
    CComQIPtr& operator=(IUnknown* object)
    {
        // The new object is asked before the old one is released, which happens when this local
        // ends.
        CComQIPtr other(object);
        std::swap(this->p, other.p);
        return *this;
    }
};

template <class Interface>
bool CComPtr<Interface>::IsEqualObject(IUnknown* other) const
{
    // Interfaces of one object may lie at different addresses, so both sides are asked for
    // IUnknown, which COM keeps the same for an object. Two nulls count as equal.
    return CComQIPtr<IUnknown>(p).p == CComQIPtr<IUnknown>(other).p;
}

namespace platform
{

// An object that lives by its reference count. Made with `new`, it has one reference.
template <class... Interfaces>
class Counted : public Interfaces...
{
public:
    // This one override serves the IUnknown part of each listed interface, so they share a single
    // count.
    ULONG AddRef() override { return ++m_references; }
    ULONG Release() override
    {
        // The atomic result goes into a local: only one thread can see 0, and the member must not
        // be read again after the delete.
        ULONG left = --m_references;
        if (!left)
            delete this;
        return left;
    }

    // A copy would need a count of its own, not the number of references to another object.
    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;

protected:
    Counted() = default;
    // Virtual, so that the delete in Release reaches the derived class's destructor.
    virtual ~Counted() = default;

private:
    // The 1 belongs to whoever calls new.
    std::atomic<ULONG> m_references = 1;
};

// One that is asked for the interfaces named.
template <class First, class... Others>
class ComObject : public Counted<First, Others...>
{
public:
    HRESULT QueryInterface(REFIID iid, void** object) override
    {
        if (!object)
            return E_POINTER;
        *object = nullptr;
        // Tries the listed interfaces in order and stops at the first match. IUnknown is therefore
        // answered through First each time, which gives it the one address that IsEqualObject
        // relies on.
        if (!(Answer<First, First>(iid, object) || ... || Answer<Others, Others>(iid, object)))
            return E_NOINTERFACE;
        this->AddRef();
        return S_OK;
    }

private:
    // Climbs from a listed interface to its bases. For an object listing IStream, a request for
    // ISequentialStream fails on IStream's id and matches one step up.
    template <class Listed, class Interface>
    bool Answer(REFIID iid, void** object)
    {
        // Past IUnknown there is no base left, so this listed interface doesn't have the id.
        if constexpr (std::is_void_v<Interface>) {
            return false;
        } else {
            if (iid != InterfaceTraits<Interface>::id)
                return Answer<Listed, typename InterfaceTraits<Interface>::Base>(iid, object);
            *object = static_cast<Interface*>(static_cast<Listed*>(this));
            // The cast above goes by way of Listed because several listed interfaces each contain
            // an IUnknown, and a direct cast would be ambiguous.
            return true;
        }
    }
};

// Makes a class known to CoCreateInstance; meant for a static.
struct ComClassRegistration {
    // There is no destructor to take the class out again, so the maker must stay callable as long
    // as classes are created.
    ComClassRegistration(REFCLSID clsid, HRESULT (*create)(REFIID iid, void** object));
};

// The usual maker for such a registration.
template <class Class>
HRESULT CreateComObject(REFIID iid, void** object)
{
    auto made = new Class;
    // On success the count goes from 1 to 2 and the Release below leaves the caller's 1. On
    // failure that Release takes it to 0 and deletes the object.
    HRESULT result = made->QueryInterface(iid, object);
    made->Release();
    return result;
}

}

constexpr DWORD CLSCTX_INPROC_SERVER = 1;
constexpr DWORD CLSCTX_ALL = 23;
constexpr DWORD COINIT_APARTMENTTHREADED = 2;
constexpr DWORD COINIT_MULTITHREADED = 0;
constexpr GUID GUID_NULL{};
constexpr IID IID_NULL{};

HRESULT CoInitialize(LPVOID reserved);
HRESULT CoInitializeEx(LPVOID reserved, DWORD model);
void CoUninitialize();
HRESULT OleInitialize(LPVOID reserved);
void OleUninitialize();
HRESULT CoCreateInstance(REFCLSID clsid, IUnknown* outer, DWORD context, REFIID iid, LPVOID* object);
HRESULT CoCreateGuid(GUID* guid);
HRESULT CLSIDFromString(LPCOLESTR text, CLSID* clsid);
int StringFromGUID2(REFGUID guid, LPOLESTR text, int size);
inline BOOL IsEqualGUID(REFGUID first, REFGUID second)
{
    return first == second;
}
inline BOOL IsEqualIID(REFIID first, REFIID second)
{
    return first == second;
}
inline BOOL IsEqualCLSID(REFCLSID first, REFCLSID second)
{
    return first == second;
}
LPVOID CoTaskMemAlloc(SIZE_T size);
LPVOID CoTaskMemRealloc(LPVOID memory, SIZE_T size);
void CoTaskMemFree(LPVOID memory);

template <class Interface>
HRESULT CComPtr<Interface>::CoCreateInstance(REFCLSID clsid, IUnknown* outer, DWORD context)
{
    // The & is CComPtr's own operator: it releases the held object and gives the address of p. The
    // leading :: selects the free function, not this method.
    return ::CoCreateInstance(clsid, outer, context, __uuidof(Interface), reinterpret_cast<void**>(&*this));
}

// Text with its length in front; a null BSTR is an empty text.
BSTR SysAllocString(const OLECHAR* text);
BSTR SysAllocStringLen(const OLECHAR* text, UINT length);
// Copies the bytes as they are, without widening them to characters; the length may be odd.
BSTR SysAllocStringByteLen(LPCSTR text, UINT bytes);
// A null value leaves a null BSTR and still counts as success.
INT SysReAllocString(BSTR* text, const OLECHAR* value);
void SysFreeString(BSTR text);
// Counts characters, where the next one counts bytes. Both read the stored length, so zeros inside
// the text don't end it.
UINT SysStringLen(BSTR text);
UINT SysStringByteLen(BSTR text);
