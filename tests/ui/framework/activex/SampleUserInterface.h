// A small user interface with every kind of control, and the small DTM that it edits.
#pragma once

#include "platform/fdt/NotificationKind.h"
#include "tests/support/XmlTesting.h"
#include "tests/support/ui/ScriptedDtm.h"
#include "ui/framework/EditModelBase.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/MethodProxy.h"
#include "ui/framework/activex/FrameAreas.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/controls/choices/FdtBitEnumControl.h"
#include "ui/framework/controls/choices/FdtOptionControl.h"
#include "ui/framework/controls/displays/FdtBarControl.h"
#include "ui/framework/controls/factory/CustomControlFactory.h"
#include "ui/framework/controls/factory/FdtControlFactory.h"
#include "ui/framework/controls/factory/LayoutElement.h"
#include "ui/framework/controls/fields/FdtIPAddressControl.h"
#include "ui/framework/controls/fields/FdtScratchPadControl.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/events/BitEnumSetEvent.h"
#include "ui/framework/events/ComboBoxSetEvent.h"
#include "ui/framework/events/GenericSetEvent.h"
#include "ui/framework/events/OptionSetEvent.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/views/GenericApplicationView.h"

// Most tags here are those of the ControlData in SampleDtm, which is how a field finds its value,
// and the tests find rows by their labels. The navigation names view 2, but the layout does not
// describe it: SampleEditModel::SetUp registers a NotesPage under that number.
constexpr std::u16string_view SampleLayout = uR"(
<UILayoutDescription>
  <NavigationArea>
    <Entry label="Configuration" assignedApplicationViewId="1">
      <Entry label="All controls" assignedApplicationViewId="1"/>
      <Entry label="Notes" assignedApplicationViewId="2"/>
    </Entry>
  </NavigationArea>
  <ApplicationArea enableIconTooltip="1">
    <GenericView viewId="1" layoutManager="DoubleColumnLayout" verticalDivider="1" autoSizeLables="0">
      <FdtCaptionControl label="Measuring point"/>
      <FdtCaptionControl label="Process"><Location column="1" newRow="0"/><OverwriteSize controlWidth="240"/></FdtCaptionControl>
      <FdtBarControl tag="10"><Location column="1" newRow="0"/></FdtBarControl>
      <FdtImageControl imagePath="dtm/XML/DevicePicture.svg" actionId="7"><Location column="1" newRow="0"/></FdtImageControl>
      <FdtStaticTextControl label="Set the loop to manual before the zero is trimmed.">
        <Location column="1" newRow="0"/><OverwriteSize controlWidth="240" controlHeight="30"/>
      </FdtStaticTextControl>
      <FdtButtonControl label="Trim zero" tag="trim" actionId="8"><Location column="1" newRow="0"/></FdtButtonControl>
      <FdtPackedAsciiControl label="Tag" tag="1" stringLength="8"><Location newRow="0"/></FdtPackedAsciiControl>
      <FdtTextControl label="Description" tag="2"><Location newRow="0"/></FdtTextControl>
      <FdtTextControl label="Sensor limit" tag="11" unit="mbar" enabled="0"><Location newRow="0"/></FdtTextControl>
      <FdtComboBoxControl label="Damping" tag="3" unit="s">
        <Location newRow="0"/><Choice caption="None" tag="0"/><Choice caption="0.5" tag="1"/><Choice caption="2" tag="2"/>
      </FdtComboBoxControl>
      <FdtBitEnumeratedControl label="Alarms" tag="4">
        <Location newRow="0"/><BitEnumerator label="Too high" value="1"/><BitEnumerator label="Too low" value="4"/>
      </FdtBitEnumeratedControl>
      <FdtOptionControl label="Output" tag="5">
        <Location newRow="0"/><Choice caption="Linear" tag="0"/><Choice caption="Square root" tag="1"/>
      </FdtOptionControl>
      <FdtBitEnumControl label="Display" tag="6"><Location newRow="0"/></FdtBitEnumControl>
      <FdtIPAddressControl label="Gateway" tag="7"><Location newRow="0"/></FdtIPAddressControl>
      <FdtNumericControl label="Upper range value" tag="8"/>
      <FdtDatePickerControl label="Last calibration" tag="9"/>
      <FdtStaticControl label="Ready"/>
    </GenericView>
  </ApplicationArea>
</UILayoutDescription>)";

/// Keeps the `ControlData` of a few parameters. A value that it accepts is marked as modified.
class SampleDtm : public ScriptedDtm {
public:
    SampleDtm() {
        info = u"<DTMInfo name='Pressure transmitter' state='Online' dataSetState='validModified' "
               u"userLevel='maintenance'/>";
    }

    // Answers with the ControlData of the controls named in the request, in the order of the
    // request. A tag without a parameter, such as "trim", is left out and is no error. Each
    // Control in the request has to carry a tag.
    HRESULT GetViewData(int32_t /*viewMode*/, BSTR request, BSTR* answer) override {
        std::u16string data;
        for (const auto& control : Loaded(TextOf(request)).selectNodes(u"//Control"))
            if (const auto parameter = Find(*control.getAttribute(u"tag")))
                data += parameter.xml();
        *answer = SysAllocString(u"<ViewData>" + data + u"</ViewData>");
        return S_OK;
    }
    // Stores the value unless `writeError` is set, then lets the base class record the call and
    // hand out the error. A refused write therefore appears among the calls, but the parameter
    // keeps its old value. When no error is set, the id must belong to one of the parameters
    // below.
    HRESULT SetEngineeringValue(int32_t viewMode, int32_t id, BSTR value, BSTR* error) override {
        if (auto parameter = Find(CGlobalUtilities::ULongToString(id)); writeError.empty()) {
            parameter.setAttribute(u"value", TextOf(value));
            // The mark stays in the document, so the next GetViewData carries it to the field,
            // whose icon then changes.
            parameter.setAttribute(u"modified", u"1");
        }
        return ScriptedDtm::SetEngineeringValue(viewMode, id, value, error);
    }

private:
    // The node refers into the document and is not a copy, so attributes set on it change
    // `m_parameters`. The node is empty if no parameter has the tag.
    IXMLDOMNode Find(const std::u16string& tag) const {
        return m_parameters.selectSingleNode(u"//ControlData[@tag='" + tag + u"']");
    }

    // The tests count on these starting values. For example, the bits of tag 4 start at 1, so
    // adding the one worth 4 writes 5, and tag 8 accepts 0 to 1000, so 2000 is refused in the
    // field. Tag 11 is not enabled and keeps its 1000 whatever is typed.
    IXMLDOMDocument2 m_parameters = Loaded(uR"(<Parameters>
        <ControlData tag="1" value="PT-101" enabled="1"/>
        <ControlData tag="2" value="Boiler feed" enabled="1" tooltip="Where the transmitter is"/>
        <ControlData tag="3" value="1" enabled="1"/>
        <ControlData tag="4" value="1" enabled="1"/>
        <ControlData tag="5" value="0" enabled="1"/>
        <ControlData tag="6" value="2" enabled="1"/>
        <ControlData tag="7" value="192.168.0.1" enabled="1"/>
        <ControlData tag="8" value="250" enabled="1" unit="mbar" valueType="EFloat">
            <Validator type="numericRange_double" min="0" max="1000"/>
        </ControlData>
        <ControlData tag="9" value="2024-03-15" enabled="1"/>
        <ControlData tag="10" value="62.5" unit="%" min="0" max="100"/>
        <ControlData tag="11" value="1000" refreshing="1"/>
    </Parameters>)");
};

/// Adds to the transmitter's kinds of control those that otherwise only pages use.
class SampleControlFactory final : public ICustomFdtControlFactory {
public:
    // Builds three kinds of control itself and passes every other node to the transmitters'
    // factory, whose answer is returned unchanged.
    std::unique_ptr<IFdtControl> CreateControl(const IXMLDOMNode& node, IApplicationView* view,
                                               IUIController* controller) override {
        const CLayoutElement element(node, view, controller);
        // Shared last steps. The windows have to exist before the label, tag and location are
        // applied to them. The control is taken by value, so ownership passes through and on to
        // the caller.
        const auto finish = [&](auto control) -> std::unique_ptr<IFdtControl> {
            control->CreateControl();
            element.ApplyLabelAndTag(*control);
            element.ApplyLocation(*control);
            return control;
        };
        if (node.nodeName() == u"FdtBarControl")
            return finish(element.Construct<CFdtBarControl>());
        if (node.nodeName() == u"FdtIPAddressControl")
            return finish(element.Construct<CFdtIPAddressControl>());
        if (node.nodeName() == u"FdtOptionControl") {
            auto option = element.Construct<CFdtOptionControl>();
            // Given before `finish`, so that the choices are known when CreateControl makes the
            // windows.
            option->SetChoices(ReadChoiceCollection(node));
            return finish(std::move(option));
        }
        if (node.nodeName() == u"FdtBitEnumControl") {
            auto flags = element.Construct<CFdtBitEnumControl>();
            // The numbers are bit positions, not values: Pressure is bit 1, worth 2, and Current
            // is bit 3, worth 8. The starting value 2 shows Pressure checked, and checking Current
            // as well makes 10. FdtBitEnumeratedControl in the layout takes values instead.
            flags->SetCheckBoxes({{u"Pressure", 1}, {u"Current", 3}});
            return finish(std::move(flags));
        }
        return m_transmitters.CreateControl(node, view, controller);
    }

private:
    CCustomControlFactory m_transmitters;
};

/// A page from a dialog template, with the one kind of control that cannot create its own windows.
class NotesPage final : public CApplicationViewBase {
public:
    // These numbers link the template's items to the GetDlgItem calls in OnInitDialog, and a test
    // uses EditItem to type into the page.
    static constexpr int IconItem = 1;
    static constexpr int EditItem = 2;

    NotesPage()
        : CApplicationViewBase({.size = {300, 120}, .items = Items}) {}

private:
    // Static, so that the template is there when the constructor passes it to the base class. The
    // icon and the edit field are listed because the scratch pad only attaches to windows and does
    // not create them.
    static constexpr DialogItem Items[] = {
        Item::GroupBox(IDC_STATIC, u"Notes", {8, 4, 284, 110}),
        Item::Icon(IconItem, {14, 18, 21, 20}),
        Item::Control(EditItem, WindowClass::Edit, {30, 18, 254, 88}, WS_TABSTOP | WS_BORDER | ES_MULTILINE),
    };

    // The base class goes first; then the pad is tied to the two windows that the dialog already
    // has. AddControl takes the pad over, so everything that needs the local pointer comes before
    // it. The content size is taken from the finished dialog.
    void OnInitDialog() override {
        CApplicationViewBase::OnInitDialog();
        auto pad = std::make_unique<CFdtScratchPadControl>(1, this, GetUIController());
        pad->AttachToDialogItems(GetDlgItem(Handle(), IconItem), GetDlgItem(Handle(), EditItem));
        pad->SetText(u"");
        AddControl(std::move(pad));
        SetContentSize(GetClientRect(Handle()).Size());
    }
    // A message that the base class does not handle is reflected to the child window that it came
    // from, which lets a control react to its own window's notifications.
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        return CApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result) ||
               ReflectNotifications(message, wParam, lParam, result);
    }
};

/// Writes every valid entry to the DTM and refreshes the view after it.
class SampleEditModel : public CEditModelBase {
public:
    // Trim has to match the button's actionId in the layout. The others are given to the tool bar
    // and action area in SetUp.
    enum Action : int32_t { Trim = 8, ToggleTree = 10, Ok = 50, Apply = 100 };

    // Read once, in SetUp, so a different layout has to be set before that. It is only a view: the
    // text must last until then.
    std::u16string_view layout = SampleLayout;
    // Gets the number of every action that reaches OnAction, in order, including those without any
    // further effect.
    std::vector<int32_t> actions;

    // Prepares everything that the layout needs and parses it near the end. The custom factory
    // must be registered by then, since parsing creates controls such as FdtBarControl, and so
    // must view 2, which a navigation entry refers to. The tree can only be expanded once the
    // layout has filled it.
    void SetUp() override {
        IUIController& controller = *GetUIController();
        m_methods.Initialize(&controller, GetBaseServices());
        m_methods.SetControlIdentifier(GetControlProgId());
        // The registration is made with the one shared factory, so it affects other controls in
        // the process too, and it lasts as long as the member that holds it.
        m_factoryRegistration = CFdtControlFactory::Instance().SetCustomFactory(&m_factory);

        auto& identification = *controller.GetIdentificationArea();
        identification.SetSecondLine(u"Differential pressure");
        identification.SetThirdLine(u"Model: RTQ51-B");
        identification.SetLeftPictureFile(u"dtm/XML/DevicePicture.svg");
        identification.SetRightPictureFile(u"dtm/XML/CompanyLogo.svg");
        controller.GetToolbarArea()->AddIconButton(ToggleTree, CSharedIcons::GetIcon(20),
                                                   ToolbarButtonKind::Unchecked, u"Hide the tree");
        controller.GetActionArea()->AddButton(Ok, u"OK", ButtonPlacement::Right);
        controller.GetActionArea()->AddButton(Apply, u"Apply", ButtonPlacement::Right);
        controller.GetStatusArea()->SetDataAccess(IStatusArea::DataAccess::Device);
        controller.GetStatusArea()->SetDeviceStatus(IStatusArea::DeviceStatus::Ok);

        auto notes = std::make_unique<NotesPage>();
        // Needed before Create, because OnInitDialog passes the controller to the scratch pad.
        notes->SetUIController(&controller);
        notes->Create(controller.GetViewParentWindow());
        controller.RegisterView(2, std::move(notes));
        controller.SetNavigationWidth(170);
        controller.GetNavigationArea()->SetStateIconMode(StateIconMode::FromViews);
        controller.ParseLayout(layout);
        controller.GetNavigationArea()->ExpandAll();
    }

    // The method proxy sees each notification first. Only if it declines, and the updaters ran, is
    // the active view activated again, which leads to OnViewActivated and so to fresh data.
    void Update(int32_t kind, std::u16string_view text) override {
        if (!m_methods.OnUpdateUI(kind, text) && kind == UpdatersRan)
            GetUIController()->ActivateView(GetUIController()->GetActiveViewId());
    }
    // While the proxy claims an event, the handlers below do not see it, so entries on a method's
    // page are not written as parameters.
    bool OnUIEvent(CUIEventBase& event) override {
        return m_methods.OnUIEvent(event) || CEditModelBase::OnUIEvent(event);
    }

    // Records the action before acting on it. The button's tag, here "trim", names the method to
    // start, and the tool bar button's check state decides whether the tree is hidden. All actions
    // count as handled.
    bool OnAction(CActionEvent& event) override {
        actions.push_back(event.GetActionId());
        if (event.GetActionId() == Trim)
            m_methods.StartMethod(event.GetTag());
        else if (event.GetActionId() == ToggleTree)
            GetUIController()->HideNavigation(event.GetCheckState() == CheckState::Checked);
        return true;
    }
    bool OnViewActivated(CViewActivatedEvent& /*event*/) override { return Refresh(); }
    bool OnTextDataSet(CTextDataSetEvent& event) override {
        // An invalid text is neither written nor followed by a refresh, which would replace it
        // with the stored value. It still counts as handled, so the user's entry and its error
        // stay in the field.
        return !event.IsValid() || Write(event, event.GetText());
    }
    bool OnGenericSet(CGenericSetEvent& event) override { return Write(event, event.GetText()); }
    // Writes the tag and not the caption: choosing "0.5" for the damping writes 1.
    bool OnComboBoxSet(CComboBoxSetEvent& event) override { return Write(event, event.GetChoice().GetTag()); }
    bool OnOptionSet(COptionSetEvent& event) override { return Write(event, event.GetChoice().GetTag()); }
    bool OnBitEnumSet(CBitEnumSetEvent& event) override {
        // All the bits go out as one decimal number, so 1 and 4 together are written as "5".
        return Write(event, CGlobalUtilities::ULongToString(event.GetValue()));
    }

private:
    // There are two kinds of failure: a failed call goes to CheckError, while a refusal comes back
    // as text and is set on the event, to be shown at the field. The view is refreshed in either
    // outcome of a completed call. The event's tag has to be a number, since it becomes the
    // parameter's id.
    bool Write(CControlEvent& event, std::u16string_view value) {
        Bstr error;
        CheckError(GetBaseServices().As<IParameterAccess>()->SetEngineeringValue(
            1, static_cast<int32_t>(CGlobalUtilities::ToULong(event.GetTag())), Bstr(value).Get(),
            error.Out()));
        if (!error.View().empty())
            event.SetError(error.View());
        return Refresh();
    }
    // Asks only for the controls of the active view, which has to exist, and gives the answer to
    // that view. It returns true so that handlers can end with it and report the event as handled.
    bool Refresh() {
        IApplicationView& view = *GetUIController()->FindView(GetUIController()->GetActiveViewId());
        Bstr data;
        CheckError(GetBaseServices().As<IParameterAccess>()->GetViewData(
            1, Bstr(view.GetListOfControls()).Get(), data.Out()));
        view.UpdateFromXml(data.View());
        return true;
    }

    CMethodProxy m_methods;
    SampleControlFactory m_factory;
    // Declared after the factory and therefore destroyed before it, so the shared factory does not
    // keep a pointer to a factory that is gone.
    Registration m_factoryRegistration;
};
