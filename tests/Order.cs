using Xunit.Sdk;
using Xunit.v3;

// A process has only one stage, and time passes only while nothing in the process works. So tests take turns.
[assembly: Parallelization(Mode = ParallelMode.None)]

// The order of tests is the same everywhere. By default, it would depend on the folder that holds the project.
[assembly: TestCollectionOrderer(typeof(UnorderedTestCollectionOrderer))]
[assembly: TestClassOrderer(typeof(UnorderedTestClassOrderer))]
[assembly: TestMethodOrderer(typeof(UnorderedTestMethodOrderer))]
[assembly: TestCaseOrderer(typeof(UnorderedTestCaseOrderer))]
