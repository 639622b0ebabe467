// Counts what the running thread allocates. Replaces the global operators: one file of a test program
// includes it.
#pragma once

#include <malloc.h>

#include <cstddef>
#include <cstdlib>
#include <new>

namespace CountedMemory {
inline thread_local size_t allocations = 0;
/// Includes the allocator's overhead for each block.
inline thread_local size_t bytesInUse = 0;

inline size_t SizeOf(void* block) { return malloc_usable_size(block) + sizeof(size_t); }
} // namespace CountedMemory

void* operator new(size_t size, const std::nothrow_t&) noexcept {
    void* block = std::malloc(size);
    if (block) {
        ++CountedMemory::allocations;
        CountedMemory::bytesInUse += CountedMemory::SizeOf(block);
    }
    return block;
}

void* operator new(size_t size) {
    if (void* block = operator new(size, std::nothrow))
        return block;
    throw std::bad_alloc();
}

void operator delete(void* block) noexcept {
    if (block)
        CountedMemory::bytesInUse -= CountedMemory::SizeOf(block);
    std::free(block);
}

void operator delete(void* block, size_t) noexcept { operator delete(block); }
