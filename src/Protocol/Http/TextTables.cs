using System.Reflection;
using System.Text;

namespace Quillfern.Protocol.Http;

/// <summary>Joins the text tables of all features to the single one that client and server use.</summary>
public static class TextTables
{
    private const string PREFIX = "text/";

    /// <summary>Joins all text tables in a program. Their common head comes first, once.</summary>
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
