// The least that a DTM needs beside its base: one device type, two stored texts, one exported variable.
#pragma once

#include "dtm/base/BaseException.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/storage/StringObject.h"
#include "dtm/documents/DTMInformationDocumentImpl.h"
#include "dtm/documents/DTMParameterDocumentImpl.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/UIManager.h"
#include "dtm/documents/functions/FunctionActiveX.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/PersistenceManager.h"
#include "platform/com/Object.h"
#include "platform/com/PersistStreamInit.h"
#include "platform/fdt/IDtm.h"
#include "platform/fdt/IDtm2.h"
#include "platform/fdt/IDtmInformation.h"
#include "platform/fdt/IDtmParameter.h"
#include "tests/support/Modules.h"
#include "tests/support/Recorder.h"
#include "tests/support/TestFrame.h"
#include "tests/support/XmlTesting.h"

// Both arguments go into single-quoted attributes as they are, so neither may hold an apostrophe,
// '<' or '&'. The element declares the fdt prefix itself, so the text can be loaded alone or be
// placed inside a larger document.
inline std::u16string DeviceTypeNamed(const std::u16string& name, const std::u16string& protocol = u"Bus") {
    return u"<fdt:DtmDeviceType xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:VersionInformation name='" +
           name + u"'/><fdt:BusCategories><fdt:BusCategory busCategory='" + protocol +
           u"'/></fdt:BusCategories></fdt:DtmDeviceType>";
}

/// Writes down which hooks ran.
class SmallDtm final : public ComObject<IDtm, IDtm2, IDtmInformation, IDtmParameter, IPersistStreamInit>,
                       public CDTMBase,
                       public Recorder {
public:
    // The private class store is set up before the object is made. A failed Initialize is recorded
    // as a test failure but the object is still returned, since gtest's ASSERT macros cannot be
    // used in a function that returns a value. The cast settles which of the inherited interfaces
    // is handed to the base.
    static ComPtr<SmallDtm> Create() {
        UsePrivateClassStore();
        auto dtm = MakeObject<SmallDtm>();
        EXPECT_TRUE(dtm->Initialize(ModulePath(), static_cast<IDtm*>(dtm.Get())));
        return dtm;
    }
    // The body runs before the members are destroyed, so whenDestroyed can still look at the
    // texts. It must not keep a new reference to the object.
    ~SmallDtm() override { whenDestroyed(); }

    DTMState State() { return GetDTMStatus().GetCurrentState(); }

    // Both texts are registered for persistence in Callback_InitNew. The tag is replaced through
    // the parameter document, the note through the item "Note".
    CStringObject tag;
    CStringObject note;
    /// Gives the answer of the hooks that may decline.
    std::function<bool()> agrees = [] { return true; };
    // Handed to the base by Callback_PrepareToReleaseCommunication, whatever agrees answers.
    bool signalsReleaseItself = false;
    // Returned word for word for every device type and protocol asked about.
    std::u16string identification = u"<Identification/>";
    // Runs inside the LoadEnded notification, after that event has been written down.
    std::function<void()> whenLoaded = [] {};
    std::function<void()> whenDestroyed = [] {};

    // This and the following interface methods only pass their arguments to the underscored method
    // of the same name, so a test enters the base by the same calls that a frame makes.
    HRESULT Environment(BSTR t, IFdtContainer* c, VARIANT_BOOL* r) override { return _Environment(t, c, r); }
    HRESULT Environment2(BSTR t, IFdtContainer* c, BSTR v, VARIANT_BOOL* r) override {
        return _Environment2(t, c, v, r);
    }
    HRESULT InitNew(BSTR type, VARIANT_BOOL* r) override { return _InitNew(type, r); }
    HRESULT Config(BSTR user, VARIANT_BOOL* r) override { return _Config(user, r); }
    HRESULT SetCommunication(IFdtCommunication* c, VARIANT_BOOL* r) override {
        return _SetCommunication(c, r);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* r) override { return _PrepareToRelease(r); }
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* r) override {
        return _PrepareToReleaseCommunication(r);
    }
    HRESULT ReleaseCommunication(VARIANT_BOOL* r) override { return _ReleaseCommunication(r); }
    HRESULT PrepareToDelete(VARIANT_BOOL* r) override { return _PrepareToDelete(r); }
    HRESULT SetLanguage(int32_t id, VARIANT_BOOL* r) override { return _SetLanguage(id, r); }
    HRESULT GetFunctions(BSTR phase, BSTR* text) override { return _GetFunctions(phase, text); }
    HRESULT InvokeFunctionRequest(BSTR id, BSTR c, VARIANT_BOOL* r) override {
        return _InvokeFunctionRequest(id, c, r);
    }
    HRESULT PrivateDialogEnabled(VARIANT_BOOL on, VARIANT_BOOL* r) override {
        return _PrivateDialogEnabled(on, r);
    }
    HRESULT SetSystemGuiLabel(BSTR label, VARIANT_BOOL* r) override { return _SetSystemGuiLabel(label, r); }
    HRESULT GetInformation(BSTR* text) override { return _GetInformation(text); }
    HRESULT GetParameters(BSTR path, BSTR* text) override { return _GetParameters(path, text); }
    HRESULT SetParameters(BSTR path, BSTR text, VARIANT_BOOL* r) override {
        return _SetParameters(path, text, r);
    }
    HRESULT GetClassID(CLSID* id) override { return _GetClassID(id); }
    HRESULT IsDirty() override { return _IsDirty(); }
    HRESULT Load(IStream* stream) override { return _Load(stream); }
    HRESULT Save(IStream* stream, bool clearDirty) override { return _Save(stream, clearDirty); }
    HRESULT GetSizeMax(uint64_t* bytes) override { return _GetSizeMax(bytes); }
    // This overload without arguments belongs to IPersistStreamInit, while the one that takes a
    // device type belongs to IDtm. Both must be overridden here, or the class stays abstract.
    HRESULT InitNew() override { return _InitNew(); }

private:
    void Callback_ConfigureLogging() override {}
    // Loads the same texts whichever language is asked for; the request itself shows only in the
    // record.
    void Callback_SetLanguage(std::u16string_view language) override {
        GetLanguageSupport().SetLanguageFromFile(u"dtm\\XML\\Language.xml", u"1033", OldTexts::Drop);
        Tell("language ", language);
    }
    std::u16string Callback_GetTag() const override { return tag.GetString(); }
    // The comparison is exact. "Gauge" is also the one type offered by
    // Callback_FillInformationDocument, so the two have to be changed together.
    bool Callback_IsDeviceTypeSupported(const CDeviceType& type) override {
        return type.GetVerInfo_Name() == u"Gauge";
    }
    void Callback_InitNew(const CDeviceType&) override {
        tag.SetString(u"PT-1");
        note.SetString(u"new");
        GetPersistenceManager().Register(tag);
        GetPersistenceManager().Register(note);
        // Clearing comes before the template and the registration, so that a second InitNew on the
        // same object does not build on the functions of the first.
        GetFunctionManager().Clear();
        GetFunctionManager().LoadTemplate(
            u"<FDT xmlns='x-schema:DTMFunctionsSchema.xml'><Functions label='All'>"
            u"<Function functionId='2' label='Edit'><Status enabled='1'/></Function></Functions></FDT>");
        // The 2 has to equal functionId='2' in the template above, because the number is what ties
        // the entry "Edit" to this control.
        GetFunctionManager().RegisterFunction(
            std::make_unique<CFunctionActiveX>(2, u"Small.Editor", GetUIManager()));
    }
    // Each event is recorded as its enum number. The record is written before whenLoaded runs, so
    // whatever that reaction tells comes after the event.
    void Callback_Notify(PersistenceEvent event) override {
        Tell("persistence " + std::to_string(int(event)));
        if (event == PersistenceEvent::LoadEnded)
            whenLoaded();
    }

    // The same agrees function answers for all hooks that may decline. Being a function, it can
    // also change its answer between calls or act at the moment of the question.
    bool Callback_SetCommunication() override { return agrees(); }
    // The flag is set before agrees is asked, so the base gets it even with a refusal.
    bool Callback_PrepareToReleaseCommunication(bool& signalsLater) override {
        signalsLater = signalsReleaseItself;
        return agrees();
    }
    bool Callback_ReleaseCommunication() override { return agrees(); }
    bool Callback_PrepareToRelease() override { return agrees(); }
    bool Callback_PrepareToDelete() override { return agrees(); }

    void Callback_FillInformationDocument(CDTMInformationDocumentImpl& document) override {
        Tell("information");
        document.LoadTemplate(
            u"<FDT xmlns='x-schema:DTMInformationSchema.xml' "
            u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><DtmInfo>"
            u"<FDTVersion major='1' minor='2' release='1'/><fdt:VersionInformation name='Small'/>"
            u"<DtmDeviceTypes>" +
            DeviceTypeNamed(u"Gauge") + u"</DtmDeviceTypes></DtmInfo></FDT>");
    }
    // The variable is added only when the document has none, so filling the same document again
    // does not double it. The template must already contain a DtmDevice element to append to. The
    // temporary document made by Loaded lives until the end of the whole expression, long enough
    // for its root to be appended.
    void Callback_FillParameterDocument(CDTMParameterDocumentImpl& document) override {
        if (!document.HasExportedVariables())
            document.GetDocument()
                .selectSingleNode(u"//DtmDevice")
                .appendChild(
                    Loaded(u"<ExportedVariables xmlns='x-schema:DTMParameterSchema.xml' "
                           u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:DtmVariables name='All'>"
                           u"<fdt:DtmVariable name='Damping'><fdt:Value><fdt:Variant dataType='ascii'>"
                           u"<fdt:StringData string='1'/></fdt:Variant></fdt:Value></fdt:DtmVariable>"
                           u"</fdt:DtmVariables></ExportedVariables>")
                        .documentElement());
    }
    // An empty tag is refused by an exception before anything is stored, so the old tag survives.
    // Otherwise the result says whether the tag differs: with "PT-1" stored, "PT-1" gives false
    // and "PT-2" gives true.
    bool Callback_SetParameters(CDTMParameterDocumentImpl& document) override {
        Tell("parameters");
        if (document.GetTag().empty())
            throw CBaseException(ErrorCode::ParameterDocumentNotAccepted, u"No tag");
        // Must be worked out before the tag is overwritten, or the two would always be equal.
        const bool changed = document.GetTag() != tag.GetString();
        tag.SetString(document.GetTag());
        return changed;
    }
    std::u16string Callback_GetDeviceIdentificationInformation(const CDeviceType&,
                                                               std::u16string_view) override {
        return identification;
    }

    // "Unset" is passed on to the repository, so a test sees the repository's own answer for that
    // name. Any other unknown name gives an empty Variant here, whereas Callback_SetItem throws
    // for it.
    Variant Callback_GetItem(std::u16string_view name) override {
        if (name == u"Unset")
            return GetPersistenceManager().GetRepository().GetItem(name);
        return name == u"Note" ? Variant(note.GetString()) : Variant();
    }
    // Only "Note" can be written. The result is true even when the new text equals the old one.
    bool Callback_SetItem(std::u16string_view name, const Variant& value) override {
        if (name != u"Note")
            throw CBaseException(ErrorCode::ItemNotFound);
        note.SetString(value.Text());
        return true;
    }
};
