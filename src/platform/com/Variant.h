#pragma once
// VARIANT: one value of any kind, with the conversions among kinds.

#include "platform/base/Exceptions.h"
#include "platform/com/Unknown.h"

class CArchive;
class COleDateTime;

using VARTYPE = WORD;
using VARIANT_BOOL = SHORT;
using DATE = double; // days since 30 December 1899
constexpr VARIANT_BOOL VARIANT_TRUE = -1;
constexpr VARIANT_BOOL VARIANT_FALSE = 0;

enum VARENUM : VARTYPE {
    VT_EMPTY = 0,
    VT_NULL = 1,
    VT_I2 = 2,
    VT_I4 = 3,
    VT_R4 = 4,
    VT_R8 = 5,
    VT_CY = 6,
    VT_DATE = 7,
    VT_BSTR = 8,
    VT_DISPATCH = 9,
    VT_ERROR = 10,
    VT_BOOL = 11,
    VT_VARIANT = 12,
    VT_UNKNOWN = 13,
    VT_DECIMAL = 14,
    VT_I1 = 16,
    VT_UI1 = 17,
    VT_UI2 = 18,
    VT_UI4 = 19,
    VT_I8 = 20,
    VT_UI8 = 21,
    VT_INT = 22,
    VT_UINT = 23,
    VT_LPSTR = 30, // these three only in property sets
    VT_LPWSTR = 31,
    VT_FILETIME = 64,
    VT_ARRAY = 0x2000,
    VT_BYREF = 0x4000,
    VT_TYPEMASK = 0xFFF
};

// Ten-thousandths.
union CY {
    struct {
        ULONG Lo;
        LONG Hi;
    };
    LONGLONG int64;
};

// A 96-bit number divided by a power of ten.
struct DECIMAL {
    USHORT wReserved;
    BYTE scale; // 0 to 28
    BYTE sign;  // 0x80 for negative numbers
    ULONG Hi32;
    ULONGLONG Lo64;
};

struct SAFEARRAY;

struct VARIANT {
    union {
        struct {
            VARTYPE vt;
            WORD wReserved1;
            WORD wReserved2;
            WORD wReserved3;
            union {
                LONGLONG llVal;
                LONG lVal;
                BYTE bVal;
                SHORT iVal;
                FLOAT fltVal;
                double dblVal;
                VARIANT_BOOL boolVal;
                SCODE scode;
                CY cyVal;
                DATE date;
                BSTR bstrVal;
                IUnknown* punkVal;
                IDispatch* pdispVal;
                SAFEARRAY* parray;
                VARIANT* pvarVal;
                void* byref;
                CHAR cVal;
                USHORT uiVal;
                ULONG ulVal;
                ULONGLONG ullVal;
                INT intVal;
                UINT uintVal;
                struct {
                    void* pvRecord;
                    void* pRecInfo;
                };
            };
        };
        DECIMAL decVal;
    };
};
static_assert(sizeof(VARIANT) == 24);
using VARIANTARG = VARIANT;
using LPVARIANT = VARIANT*;
using LPCVARIANT = const VARIANT*;

struct DISPPARAMS {
    VARIANTARG* rgvarg;
    DISPID* rgdispidNamedArgs;
    UINT cArgs;
    UINT cNamedArgs;
};

struct EXCEPINFO {
    WORD wCode;
    WORD wReserved;
    BSTR bstrSource;
    BSTR bstrDescription;
    BSTR bstrHelpFile;
    DWORD dwHelpContext;
    void* pvReserved;
    HRESULT (*pfnDeferredFillIn)(EXCEPINFO*);
    SCODE scode;
};

constexpr USHORT VARIANT_NOVALUEPROP = 1;
constexpr USHORT VARIANT_ALPHABOOL = 2; // "True" and "False" in place of -1 and 0
constexpr USHORT VARIANT_NOUSEROVERRIDE = 4;
constexpr USHORT VARIANT_LOCALBOOL = 16;

constexpr HRESULT VARCMP_LT = 0;
constexpr HRESULT VARCMP_EQ = 1;
constexpr HRESULT VARCMP_GT = 2;
constexpr HRESULT VARCMP_NULL = 3;

void VariantInit(VARIANTARG* value);
HRESULT VariantClear(VARIANTARG* value);
HRESULT VariantCopy(VARIANTARG* target, const VARIANTARG* source);
HRESULT VariantCopyInd(VARIANTARG* target, const VARIANTARG* source);
// Numbers, text and dates as the user writes them; Ex as the given locale does.
HRESULT VariantChangeType(VARIANTARG* target, const VARIANTARG* source, USHORT flags, VARTYPE type);
HRESULT VariantChangeTypeEx(VARIANTARG* target, const VARIANTARG* source, LCID locale, USHORT flags, VARTYPE type);
HRESULT VarBstrCmp(BSTR first, BSTR second, LCID locale, ULONG flags);

// What failing calls of COM throw in C++. It's no CException.
class _com_error
{
public:
    explicit _com_error(HRESULT result) : m_result(result) {}
    virtual ~_com_error() = default;
    HRESULT Error() const { return m_result; }
    LPCWSTR ErrorMessage() const;

private:
    HRESULT m_result;
    mutable CString m_message;
};

[[noreturn]] void _com_raise_error(HRESULT result);

// Frees and copies what it holds.
class COleVariant : public VARIANT
{
public:
    COleVariant() : VARIANT{} {}
    COleVariant(const COleVariant& value) : COleVariant(static_cast<const VARIANT&>(value)) {}
    COleVariant(COleVariant&& value) noexcept;
    COleVariant(const VARIANT& value);
    COleVariant(LPCVARIANT value) : COleVariant(*value) {}
    COleVariant(LPCWSTR text, VARTYPE type = VT_BSTR);
    COleVariant(const CString& text) : COleVariant(text.GetString()) {}
    COleVariant(BYTE value);
    COleVariant(SHORT value, VARTYPE type = VT_I2); // VT_BOOL as well
    COleVariant(LONG value, VARTYPE type = VT_I4);  // VT_ERROR and VT_BOOL as well
    COleVariant(bool value) : COleVariant(SHORT(value), VT_BOOL) {}
    COleVariant(ULONG value);
    COleVariant(LONGLONG value);
    COleVariant(ULONGLONG value);
    COleVariant(FLOAT value);
    COleVariant(double value);
    COleVariant(CY value);
    COleVariant(const COleDateTime& date);
    ~COleVariant() { VariantClear(this); }

    COleVariant& operator=(COleVariant value) noexcept;

    // Throw when the value can't be converted or memory runs out.
    void ChangeType(VARTYPE type, LPVARIANT source = nullptr);
    void Clear() { VariantClear(this); }
    void SetString(LPCWSTR text, VARTYPE type = VT_BSTR) { *this = COleVariant(text, type); }
    void Attach(VARIANT& value);
    VARIANT Detach();

    // Same type and same value.
    bool operator==(const VARIANT& value) const;

    operator LPVARIANT() { return this; }
    operator LPCVARIANT() const { return this; }
};

using _variant_t = COleVariant;
using CComVariant = COleVariant;

// The type, then the value; objects and arrays are refused.
CArchive& operator<<(CArchive& archive, const COleVariant& value);
CArchive& operator>>(CArchive& archive, COleVariant& value);
