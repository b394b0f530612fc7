using System.Diagnostics;

namespace Quillfern.Shared;

/// <summary>A test that needs a small disk of its own to fill. It is skipped where the system doesn't allow one.</summary>
public sealed class SmallDiskFactAttribute : FactAttribute
{
    private static readonly string? m_Missing = Look();

    public SmallDiskFactAttribute() => Skip = m_Missing;

    private static string? Look()
    {
        if (!OperatingSystem.IsLinux()) return "There is no tmpfs here.";
        var folder = Directory.CreateTempSubdirectory("quillfern-disk-");
        try
        {
            using (new SmallDisk(folder.FullName)) return null;
        }
        catch (InvalidOperationException fault)
        {
            return fault.Message;
        }
        finally
        {
            folder.Delete();
        }
    }
}

/// <summary>Mounts a disk of a few megabytes over a folder.</summary>
public sealed class SmallDisk : IDisposable
{
    private readonly string m_Folder;

    public SmallDisk(string folder)
    {
        m_Folder = folder;
        if (Run("mount", "-t", "tmpfs", "-o", "size=4m", "tmpfs", folder) != 0) throw new InvalidOperationException("Nobody may mount a tmpfs here.");
    }

    private string Ballast => Path.Combine(m_Folder, "ballast");

    public void Fill()
    {
        using var file = new FileStream(Ballast, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        try
        {
            while (true) file.Write(new byte[4096]);
        }
        catch (IOException) { }
    }

    public void MakeRoom() => File.Delete(Ballast);

    public void Dispose() => Run("umount", "-l", m_Folder);

    private static int Run(string program, params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardError = true }) ?? throw new InvalidOperationException();
        process.WaitForExit();
        return process.ExitCode;
    }
}
