#pragma once
// Values by number: how appointments and rules of recurrence hand out what they hold, copy and compare it, and store
// the few values that make an occurrence differ.

#include "platform/platform.h"

class CZynAppointmentBaseProperty : public CObject
{
    DECLARE_SERIAL(CZynAppointmentBaseProperty)

public:
    virtual BOOL IsValid() const { return FALSE; }
    virtual CZynAppointmentBaseProperty& CopyFrom(const CZynAppointmentBaseProperty& other) { return *this; }
    virtual BOOL IsEqual(const CZynAppointmentBaseProperty& other) const { return this == &other; }
    virtual BOOL IsNotEqual(const CZynAppointmentBaseProperty& other) const { return !IsEqual(other); }
    CZynAppointmentBaseProperty* Clone() const // the caller's
    {
        return &static_cast<CZynAppointmentBaseProperty*>(GetRuntimeClass()->CreateObject())->CopyFrom(*this);
    }
};

// A date, a span of time, a switch, a text or a number.
class CZynAppointmentProperty : public CZynAppointmentBaseProperty
{
    DECLARE_SERIAL(CZynAppointmentProperty)

public:
    CZynAppointmentProperty() = default;
    explicit CZynAppointmentProperty(const COleDateTime& value);
    explicit CZynAppointmentProperty(const COleDateTimeSpan& value);
    explicit CZynAppointmentProperty(const CString& value);
    explicit CZynAppointmentProperty(int value);
    static CZynAppointmentProperty* FromBool(BOOL value);

    BOOL IsValid() const override { return m_Value.vt != VT_EMPTY; }
    CZynAppointmentBaseProperty& CopyFrom(const CZynAppointmentBaseProperty& other) override;
    BOOL IsEqual(const CZynAppointmentBaseProperty& other) const override;
    void Serialize(CArchive& archive) override; // throws at any other kind of value

    VARTYPE GetType() const { return m_Value.vt; }
    COleDateTime GetDateTime() const;
    COleDateTimeSpan GetSpan() const;
    BOOL GetBool() const;
    int GetInt() const;
    CString GetString() const;

    const VARIANT& GetValue() const { return m_Value; }

private:
    COleVariant m_Value;
};

class CZynAppointmentPropertyImages : public CZynAppointmentBaseProperty
{
    DECLARE_SERIAL(CZynAppointmentPropertyImages)

public:
    CZynAppointmentPropertyImages() = default;
    explicit CZynAppointmentPropertyImages(const CList<int, int>& images);

    BOOL IsValid() const override { return TRUE; }
    CZynAppointmentBaseProperty& CopyFrom(const CZynAppointmentBaseProperty& other) override;
    BOOL IsEqual(const CZynAppointmentBaseProperty& other) const override;
    void Serialize(CArchive& archive) override;

    void GetImages(CList<int, int>& images) const;

private:
    CList<int, int> m_lsImages;
};

class CZynAppointmentPropertyList : public CObject
{
    DECLARE_SERIAL(CZynAppointmentPropertyList)

public:
    // The values of an appointment. Those of rules begin at 100.
    enum {
        Start,
        Finish,
        Description,
        BackgroundColor,
        DurationColor,
        ForegroundColor,
        Images,
        AllDay,
        AppointmentCount
    };

    CZynAppointmentPropertyList() = default;
    ~CZynAppointmentPropertyList() override { RemoveAll(); }

    BOOL Add(UINT id, CZynAppointmentBaseProperty* property); // FALSE: the number is taken, it stays the caller's
    void Set(UINT id, CZynAppointmentBaseProperty* property); // in place of what is there
    BOOL HasProperty(UINT id) const { return Get(id) != nullptr; }
    CZynAppointmentBaseProperty* Get(UINT id) const;
    // FALSE: there is none, or it can't be read as that; the value stays as it was.
    BOOL Read(UINT id, COleDateTime& value) const;
    BOOL Read(UINT id, COleDateTimeSpan& value) const;
    BOOL Read(UINT id, CString& value) const;
    BOOL Read(UINT id, int& value) const; // of switches too
    INT_PTR GetCount() const { return m_Properties.GetCount(); }
    POSITION GetStartPosition() const { return m_Properties.GetStartPosition(); }
    void GetNextProperty(POSITION& position, UINT& id, CZynAppointmentBaseProperty*& property) const;
    void RemoveAll();
    void CopyFrom(const CZynAppointmentPropertyList& other);
    BOOL IsEqual(const CZynAppointmentPropertyList& other) const;
    BOOL IsNotEqual(const CZynAppointmentPropertyList& other) const { return !IsEqual(other); }
    void Serialize(CArchive& archive) override;

private:
    BOOL Read(UINT id, VARTYPE type, COleVariant& value) const;

    CMap<UINT, UINT, CZynAppointmentBaseProperty*, CZynAppointmentBaseProperty*> m_Properties; // owned
};
