#include "ui/pages/configuration/DeviceInfoPage.h"

#include "ui/framework/controls/fields/FdtDatePickerControl.h"
#include "ui/pages/ValueFormats.h"
#include "ui/pages/configuration/DeviceInfoPageDialog.h"

using namespace DeviceInfoDialog;

CDeviceInfoPage::CDeviceInfoPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions) {}

void CDeviceInfoPage::BindParameters() {
    Bind(Transmitter::manufacturer_id, Manufacturer).SetValueFormat(ValueFormats::ChoiceCaption);
    Bind(Transmitter::private_label_distributor, Distributor).SetValueFormat(ValueFormats::ChoiceCaption);
    Bind(Transmitter::tag, Tag).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::descriptor, Descriptor).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::message, Message).SetValueFormat(ValueFormats::Trimmed);
    Bind<CFdtDatePickerControl>(Transmitter::date, Date, IconTooltip::Enabled);
    Bind(Transmitter::device_id, DeviceId);
    Bind(Transmitter::sensor_serial_number, SerialNumber).SetValueFormat(ValueFormats::TrimmedLeft);
    Bind(Transmitter::physical_signaling_code, Signalling).SetValueFormat(ValueFormats::ChoiceCaption);
    Bind(Transmitter::write_protect, WriteProtection).SetValueFormat(ValueFormats::ChoiceCaption);

    Bind(Transmitter::universal_revision, UniversalRevision);
    Bind(Transmitter::transmitter_revision, DeviceRevision);
    Bind(Transmitter::software_revision, SoftwareRevision);
    Bind(Transmitter::hardware_revision, HardwareRevision);
}
