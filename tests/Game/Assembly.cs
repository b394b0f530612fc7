// A process has only one stage, so tests that make one take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
[assembly: TestFramework("Quillfern.Shared.PooledTests", "Quillfern.Shared")]
