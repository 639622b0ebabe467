// The smallest module: a class that works and one whose final construction fails.
#include "platform/com/Module.h"
#include "platform/fdt/IUpdateUI.h"

namespace {

template <HRESULT Construction>
class Sample final : public ComObject<IUpdateUI> {
public:
    HRESULT FinalConstruct() override { return Construction; }
    HRESULT Notify(int32_t kind, VARIANT) override { return kind; }
};

const RegistryValue furtherValues[] = {{u"Bitmap", u"", u"%MODULE%, 102"}};
const ComClass classes[] = {
    {.id = MakeGuid("11111111-2222-3333-4444-555555555555"),
     .progId = u"Sample.Working",
     .factory = ClassFactory<Sample<S_OK>>::Create,
     .furtherValues = furtherValues},
    {.id = MakeGuid("11111111-2222-3333-4444-666666666666"),
     .progId = u"Sample.Failing",
     .factory = ClassFactory<Sample<E_OUTOFMEMORY>>::Create},
};
const ComModule sampleModule{.name = u"Sample", .classes = classes};

} // namespace

EXPORT_COM_MODULE(sampleModule)
