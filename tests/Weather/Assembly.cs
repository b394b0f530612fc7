// There is one stage in a process, so tests that make one take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
