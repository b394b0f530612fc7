using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Quillfern.Shared;

/// <summary>
/// Tells <see cref="ServerDay"/> which test begins, and runs the code of tests on the thread pool. By default, xunit uses threads of its
/// own for what follows an <c>await</c>, and time would pass while a test works there.
/// </summary>
public sealed class PooledTests(IMessageSink sink) : XunitTestFramework(sink)
{
    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assemblyName) =>
        new Executor(assemblyName, SourceInformationProvider, DiagnosticMessageSink);

    private sealed class Executor(AssemblyName assembly, ISourceInformationProvider source, IMessageSink sink)
        : XunitTestFrameworkExecutor(assembly, source, sink)
    {
        protected override void RunTestCases(IEnumerable<IXunitTestCase> testCases, IMessageSink messages, ITestFrameworkExecutionOptions options) =>
            new PoolContext().Post(async _ =>
            {
                using var runner = new Runner(TestAssembly, testCases, DiagnosticMessageSink, messages, options);
                await runner.RunAsync();
            }, null);
    }

    private sealed class Runner(
        ITestAssembly assembly, IEnumerable<IXunitTestCase> cases, IMessageSink diagnostics, IMessageSink messages, ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, cases, diagnostics, messages, options)
    {
        protected override IMessageBus CreateMessageBus() => new Names(base.CreateMessageBus());
    }

    /// <summary>Notices the name of each test before its class is created.</summary>
    private sealed class Names(IMessageBus bus) : IMessageBus
    {
        public bool QueueMessage(IMessageSinkMessage message)
        {
            if (message is ITestClassStarting tests) ServerDay.Name = tests.TestClass.Class.Name;
            if (message is ITestStarting test) ServerDay.Name = test.Test.DisplayName;
            return bus.QueueMessage(message);
        }

        public void Dispose() => bus.Dispose();
    }

    private sealed class PoolContext : SynchronizationContext
    {
        public override SynchronizationContext CreateCopy() => this;

        public override void Post(SendOrPostCallback work, object? state) => ThreadPool.QueueUserWorkItem(_ =>
        {
            SetSynchronizationContext(this);
            work(state);
        });
    }
}
