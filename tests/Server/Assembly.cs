// Time passes only while nothing in the process works. Tests at the same time would hold up each other's.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: TestFramework("Quillfern.Shared.PooledTests", "Quillfern.Shared")]
