/*
 * Keeps the ownership rules of a VARIANT: who frees a text, who releases an object, and how a
 * value is copied, compared and stored in an archive. VariantClear and VariantCopy work by the
 * type in vt, and COleVariant builds on them so that its constructors, destructor and assignment
 * keep one owner for each text. A value marked VT_BYREF owns nothing; VariantCopyInd makes one
 * from it that does. The archive operators write the type before the value and read a value
 * completely before they hand it over.
 */
#include "platform/com/Variant.h"

#include <cstring>

#include "platform/base/Archive.h"
#include "platform/host/Collation.h"
#include "platform/system/DateTime.h"

namespace
{

// Accepts bare types only. The gap at 15, arrays and the kinds for property sets fail, and so does
// a type that still carries VT_BYREF.
bool IsKnown(VARTYPE type)
{
    return type <= VT_DECIMAL || (type >= VT_I1 && type <= VT_UINT);
}

// How many bytes of the value count, for the kinds that are plain numbers.
size_t PlainSize(VARTYPE type)
{
    switch (type) {
    case VT_I1:
    case VT_UI1: return 1;
    case VT_I2:
    case VT_UI2:
    case VT_BOOL: return 2;
    case VT_I4:
    case VT_UI4:
    case VT_INT:
    case VT_UINT:
    case VT_ERROR:
    case VT_R4: return 4;
    case VT_I8:
    case VT_UI8:
    case VT_R8:
    case VT_DATE:
    case VT_CY: return 8;
    default: return 0;
    }
}

bool IsObject(VARTYPE type)
{
    return type == VT_DISPATCH || type == VT_UNKNOWN;
}

void Check(HRESULT result)
{
    if (result == E_OUTOFMEMORY)
        AfxThrowMemoryException();
    if (FAILED(result))
        AfxThrowOleException(result);
}

}

void VariantInit(VARIANTARG* value)
{
    *value = {};
}

HRESULT VariantClear(VARIANTARG* value)
{
    if (!value)
        return E_INVALIDARG;
    if (!(value->vt & VT_BYREF)) {
        // What such a value owns can't be told, so it stays as it is and the caller gets an error.
        if (!IsKnown(value->vt))
            return DISP_E_BADVARTYPE;
        if (value->vt == VT_BSTR)
            SysFreeString(value->bstrVal);
        else if (IsObject(value->vt) && value->punkVal)
            value->punkVal->Release();
    }
    *value = {};
    return S_OK;
}

HRESULT VariantCopy(VARIANTARG* target, const VARIANTARG* source)
{
    if (!target || !source)
        return E_INVALIDARG;
    if (target == source)
        return S_OK;
    if (!(source->vt & VT_BYREF) && !IsKnown(source->vt))
        return DISP_E_BADVARTYPE;
    // The copy is complete before the target is cleared. A failed allocation thus leaves the
    // target as it was, and an object held by both never loses its last reference in between.
    VARIANT copy = *source;
    if (source->vt == VT_BSTR && source->bstrVal) {
        // Copying by bytes keeps zeros inside the text and an odd length.
        copy.bstrVal =
            SysAllocStringByteLen(reinterpret_cast<LPCSTR>(source->bstrVal), SysStringByteLen(source->bstrVal));
        if (!copy.bstrVal)
            return E_OUTOFMEMORY;
    } else if (IsObject(source->vt) && source->punkVal) {
        copy.punkVal->AddRef();
    }
    VariantClear(target);
    *target = copy;
    return S_OK;
}

HRESULT VariantCopyInd(VARIANTARG* target, const VARIANTARG* source)
{
    if (!target || !source)
        return E_INVALIDARG;
    if (!(source->vt & VT_BYREF))
        return VariantCopy(target, source);
    VARTYPE type = source->vt & ~VT_BYREF;
    if (!source->byref || !IsKnown(type))
        return E_INVALIDARG;
    if (type == VT_VARIANT) {
        // One step only, or a value could refer to itself for ever.
        if (source->pvarVal->vt == (VT_BYREF | VT_VARIANT))
            return E_INVALIDARG;
        // Goes at most one call deeper, since a reference to another reference to a VARIANT was
        // refused above.
        return VariantCopyInd(target, source->pvarVal);
    }
    VARIANT value{};
    // A DECIMAL lies over vt, so the type can only be set after the value. Texts and objects
    // merely lend their pointers here; VariantCopy gives the target its own text or reference.
    if (type == VT_DECIMAL)
        value.decVal = *static_cast<DECIMAL*>(source->byref);
    else
        std::memcpy(&value.llVal, source->byref, PlainSize(type) ? PlainSize(type) : sizeof(void*));
    value.vt = type;
    return VariantCopy(target, &value);
}

HRESULT VarBstrCmp(BSTR first, BSTR second, LCID, ULONG flags)
{
    constexpr ULONG IgnoreCase = 1;
    // A null BSTR compares as an empty text.
    auto view = [](BSTR text) { return std::u16string_view(text ? text : u"", SysStringLen(text)); };
    int order = platform::host::Collate(view(first), view(second), flags & IgnoreCase);
    return order < 0 ? VARCMP_LT : order > 0 ? VARCMP_GT : VARCMP_EQ;
}

LPCWSTR _com_error::ErrorMessage() const
{
    // Made on the first call and kept, so the pointer stays good as long as the error object
    // lives.
    if (m_message.IsEmpty())
        m_message.Format(u"Error 0x%08X", m_result);
    return m_message;
}

void _com_raise_error(HRESULT result)
{
    throw _com_error(result);
}

COleVariant::COleVariant(COleVariant&& value) noexcept : VARIANT(value)
{
    // Otherwise both destructors would free the same text or release the same object.
    static_cast<VARIANT&>(value) = {};
}

COleVariant::COleVariant(const VARIANT& value) : VARIANT{}
{
    Check(VariantCopy(this, &value));
}

// Null text is no error: it gives a VT_BSTR with a null pointer. Only a failed allocation throws.
COleVariant::COleVariant(LPCWSTR text, VARTYPE) : VARIANT{}
{
    vt = VT_BSTR;
    bstrVal = SysAllocString(text);
    if (text && !bstrVal)
        AfxThrowMemoryException();
}

COleVariant::COleVariant(BYTE value) : VARIANT{}
{
    vt = VT_UI1;
    bVal = value;
}

COleVariant::COleVariant(SHORT value, VARTYPE type) : VARIANT{}
{
    // Types other than VT_BOOL give VT_I2. As VT_BOOL, 5 is stored as -1, because a true value
    // must have that one form for comparisons by bytes to work.
    vt = type == VT_BOOL ? VT_BOOL : VT_I2;
    iVal = type == VT_BOOL && value ? VARIANT_TRUE : value;
}

COleVariant::COleVariant(LONG value, VARTYPE type) : VARIANT{}
{
    vt = type == VT_BOOL || type == VT_ERROR ? type : VARTYPE(VT_I4);
    if (type == VT_BOOL)
        boolVal = value ? VARIANT_TRUE : VARIANT_FALSE;
    else
        lVal = value;
}

COleVariant::COleVariant(ULONG value) : VARIANT{}
{
    vt = VT_UI4;
    ulVal = value;
}

COleVariant::COleVariant(LONGLONG value) : VARIANT{}
{
    vt = VT_I8;
    llVal = value;
}

COleVariant::COleVariant(ULONGLONG value) : VARIANT{}
{
    vt = VT_UI8;
    ullVal = value;
}

COleVariant::COleVariant(FLOAT value) : VARIANT{}
{
    vt = VT_R4;
    fltVal = value;
}

COleVariant::COleVariant(double value) : VARIANT{}
{
    vt = VT_R8;
    dblVal = value;
}

COleVariant::COleVariant(CY value) : VARIANT{}
{
    vt = VT_CY;
    cyVal = value;
}

COleVariant::COleVariant(const COleDateTime& value) : VARIANT{}
{
    vt = VT_DATE;
    date = value.m_dt;
}

// The parameter is already a copy, so whatever can fail has happened before the swap. The old
// contents are freed with the parameter.
COleVariant& COleVariant::operator=(COleVariant value) noexcept
{
    std::swap(static_cast<VARIANT&>(*this), static_cast<VARIANT&>(value));
    return *this;
}

void COleVariant::ChangeType(VARTYPE type, LPVARIANT source)
{
    // Converting in place works because the result is built before the target is cleared.
    Check(VariantChangeType(this, source ? source : this, 0, type));
}

// Takes the value over without copying and empties the given VARIANT, so that one owner remains.
void COleVariant::Attach(VARIANT& value)
{
    Clear();
    static_cast<VARIANT&>(*this) = std::exchange(value, VARIANT{});
}

// The caller has to clear the result, for this object is empty afterwards.
VARIANT COleVariant::Detach()
{
    return std::exchange(static_cast<VARIANT&>(*this), VARIANT{});
}

bool COleVariant::operator==(const VARIANT& value) const
{
    if (vt != value.vt)
        return false;
    switch (vt) {
    case VT_EMPTY:
    case VT_NULL: return true;
    case VT_R4: return fltVal == value.fltVal;
    case VT_R8:
    case VT_DATE: return dblVal == value.dblVal;
    case VT_DECIMAL:
        // The scales must match as well: 1.5 and 1.50 are the same number but not equal here.
        return decVal.scale == value.decVal.scale && decVal.sign == value.decVal.sign &&
               decVal.Hi32 == value.decVal.Hi32 && decVal.Lo64 == value.decVal.Lo64;
    case VT_BSTR: {
        // Null and empty texts are equal, both having 0 bytes.
        UINT bytes = SysStringByteLen(bstrVal);
        return bytes == SysStringByteLen(value.bstrVal) && (!bytes || !std::memcmp(bstrVal, value.bstrVal, bytes));
    }
    default: break;
    }
    // Types without a plain size, objects and references among them, are equal if they hold the
    // same pointer.
    size_t size = PlainSize(vt);
    return size ? !std::memcmp(&llVal, &value.llVal, size) : byref == value.byref;
}

CArchive& operator<<(CArchive& archive, const COleVariant& value)
{
    if (!IsKnown(value.vt) || IsObject(value.vt) || value.vt == VT_VARIANT)
        AfxThrowNotSupportedException();
    archive << value.vt;
    switch (value.vt) {
    case VT_EMPTY:
    case VT_NULL: break;
    case VT_CY: archive << int(0) << value.cyVal.Hi << value.cyVal.Lo; break; // a currency has a status in front
    case VT_DATE: archive << COleDateTime(value.date); break;
    case VT_BSTR: {
        UINT bytes = SysStringByteLen(value.bstrVal);
        archive << bytes;
        archive.Write(value.bstrVal, bytes);
        break;
    }
    // Fourteen bytes from the scale on: 1 for it, 1 for the sign, 4 for Hi32 and 8 for Lo64. The
    // two bytes in front hold vt, which is written already.
    case VT_DECIMAL: archive.Write(&value.decVal.scale, 14); break;
    default: archive.Write(&value.llVal, UINT(PlainSize(value.vt))); break;
    }
    return archive;
}

CArchive& operator>>(CArchive& archive, COleVariant& value)
{
    value.Clear();
    VARTYPE type;
    archive >> type;
    if (!IsKnown(type) || IsObject(type) || type == VT_VARIANT)
        AfxThrowArchiveException(CArchiveException::badClass, archive.m_strFileName);
    // Filled in place of value, with the type still VT_EMPTY, so an exception halfway leaves no
    // half-read value for anyone to free or use.
    COleVariant read;
    switch (type) {
    case VT_EMPTY:
    case VT_NULL: break;
    case VT_CY: {
        int status;
        archive >> status >> read.cyVal.Hi >> read.cyVal.Lo;
        break;
    }
    case VT_DATE: {
        COleDateTime date;
        archive >> date;
        read.date = date.m_dt;
        break;
    }
    case VT_BSTR: {
        UINT bytes;
        archive >> bytes;
        // Refuses a length beyond the rest of the archive before any memory is asked for.
        if (bytes > archive.GetBytesLeft())
            AfxThrowArchiveException(CArchiveException::endOfFile, archive.m_strFileName);
        BSTR text = SysAllocStringByteLen(nullptr, bytes);
        if (!text)
            AfxThrowMemoryException();
        read.bstrVal = text;
        read.vt = VT_BSTR; // owns the text should reading fail
        archive.ReadExactly(text, bytes);
        break;
    }
    case VT_DECIMAL:
        archive.ReadExactly(&read.decVal.scale, 14);
        if (read.decVal.scale > 28)
            AfxThrowArchiveException(CArchiveException::badIndex, archive.m_strFileName);
        break;
    default: archive.ReadExactly(&read.llVal, PlainSize(type)); break;
    }
    // Comes last because a DECIMAL shares its first two bytes with vt.
    read.vt = type;
    value = std::move(read);
    return archive;
}
