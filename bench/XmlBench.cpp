/*
 * Times the XML DOM on a document built in memory: building and writing it, parsing its text,
 * finding nodes by a path, and moving its content into another document. BuildDocument supplies
 * the content for all of them. Where a benchmark calls it inside the loop, the building is part of
 * the measured time; where it calls it before the loop, it is not.
 */
#include "platform/xml/Dom.h"

#include <benchmark/benchmark.h>

namespace {

/// As the parameter document has it: 120 variables, about 1,500 elements.
IXMLDOMDocument2 BuildDocument() {
    auto document = IXMLDOMDocument2::Create();
    document.loadXML(
        u"<FDT xmlns='x-schema:DTMParameterSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
        u"<DtmDevice><ExportedVariables/></DtmDevice></FDT>");
    // appendChild gives back the node just added, so variables is the new fdt:DtmVariables element
    // and not its parent.
    const auto variables = document.selectSingleNode(u"//ExportedVariables")
                               .appendChild(document.createElement(u"fdt:DtmVariables"));
    // Each round adds 13 elements, the variable and three for each of its four parts. That makes
    // 1,560, and 1,564 with the four elements above them.
    for (int i = 0; i < 120; ++i) {
        // The variable is a handle to a node already in the tree, so what is set or appended
        // through it afterwards still reaches the document.
        auto variable = variables.appendChild(document.createElement(u"fdt:DtmVariable"));
        variable.setAttribute(u"name", u"UpperRangeValue");
        for (const char16_t* part : {u"fdt:Value", u"fdt:Unit", u"fdt:Ranges", u"fdt:StatusInformation"}) {
            auto variant = variable.appendChild(document.createElement(part))
                               .appendChild(document.createElement(u"fdt:Variant"));
            variant.setAttribute(u"dataType", u"float");
            variant.setAttribute(u"byteLength", u"4");
            auto number = document.createElement(u"fdt:NumberData");
            number.setAttribute(u"number", u"12.5");
            variant.appendChild(number);
        }
    }
    return document;
}

void BuildAndWriteDocument(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(BuildDocument().xml());
}
BENCHMARK(BuildAndWriteDocument)->Unit(benchmark::kMicrosecond);

void ReadDocument(benchmark::State& state) {
    // The text is made once, outside the timing. The document below is reused, and each loadXML
    // replaces the content of the round before.
    const std::u16string text = BuildDocument().xml();
    auto document = IXMLDOMDocument2::Create();
    for (auto _ : state)
        benchmark::DoNotOptimize(document.loadXML(text));
}
BENCHMARK(ReadDocument)->Unit(benchmark::kMicrosecond);

void FindInDocument(benchmark::State& state) {
    const auto document = BuildDocument();
    for (auto _ : state)
        benchmark::DoNotOptimize(
            document.selectNodes(u"//ExportedVariables/fdt:DtmVariables//fdt:DtmVariable"));
}
BENCHMARK(FindInDocument)->Unit(benchmark::kMicrosecond);

void MoveDocumentContent(benchmark::State& state) {
    for (auto _ : state) {
        // A document can have only one root element, so every round needs an empty target.
        auto target = IXMLDOMDocument2::Create();
        target.appendChild(BuildDocument().documentElement());
    }
}
BENCHMARK(MoveDocumentContent)->Unit(benchmark::kMicrosecond);

} // namespace
