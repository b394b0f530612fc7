using System.Runtime.InteropServices;

namespace Quillfern.Shared;

/// <summary>
/// Marks a test that needs OpenGL. Where the system has none, the test is skipped with a hint on how to install it; on CI it fails instead.
/// </summary>
public sealed class DrawnFactAttribute : FactAttribute
{
    public DrawnFactAttribute() => Skip = OpenGl.IsNeeded ? null : OpenGl.Missing;
}

/// <inheritdoc cref="DrawnFactAttribute"/>
public sealed class DrawnTheoryAttribute : TheoryAttribute
{
    public DrawnTheoryAttribute() => Skip = OpenGl.IsNeeded ? null : OpenGl.Missing;
}

public static class OpenGl
{
    public static bool IsNeeded { get; } = Environment.GetEnvironmentVariable("CI") == "true";

    /// <summary>How to install what is missing; null if everything is there.</summary>
    public static string? Missing { get; } = Look();

    private static string? Look()
    {
        if (!OperatingSystem.IsLinux()) return null;
        foreach (var library in (string[])["libEGL.so.1", "libGL.so.1"])
        {
            if (!NativeLibrary.TryLoad(library, out var handle)) return $"{library} is missing: apt install libegl1 libgl1";
            NativeLibrary.Free(handle);
        }
        return null;
    }
}
