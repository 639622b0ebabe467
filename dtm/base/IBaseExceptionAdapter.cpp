#include "dtm/base/IBaseExceptionAdapter.h"

// Defined here so that the DTM's library exports them, with the type that its handlers catch.
IBaseExceptionAdapter::IBaseExceptionAdapter() = default;
IBaseExceptionAdapter::IBaseExceptionAdapter(const IBaseExceptionAdapter&) = default;
IBaseExceptionAdapter::~IBaseExceptionAdapter() = default;
IBaseExceptionAdapter& IBaseExceptionAdapter::operator=(const IBaseExceptionAdapter&) = default;
