using System.Reflection;
using System.Text;

namespace Quillfern.Protocol.Http;

/// <summary>Joins the text tables of all features into the single table that client and server use.</summary>
public static class TextTables
{
    private const string PREFIX = "text/";

    /// <summary>
    /// Joins all text tables that are embedded in a program. The header is the same in all of them, and is written only once.
    /// </summary>
    public static string Join(Assembly program)
    {
        var all = new StringBuilder();
        foreach (var name in program.GetManifestResourceNames().Where(static name => name.StartsWith(PREFIX, StringComparison.Ordinal))
            .Order(StringComparer.Ordinal))
        {
            using var file = new StreamReader(program.GetManifestResourceStream(name)!);
            var head = file.ReadLine();
            if (all.Length == 0) all.Append(head).Append('\n');
            all.Append(file.ReadToEnd().TrimEnd('\n')).Append('\n');
        }
        return all.ToString();
    }
}
