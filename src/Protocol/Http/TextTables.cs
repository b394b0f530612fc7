using System.Reflection;
using System.Text;

namespace Quillfern.Protocol.Http;

/// <summary>The texts of all features, each in a table of its own, as the one that client and server know.</summary>
public static class TextTables
{
    private const string PREFIX = "text/";

    /// <summary>Joins all tables of texts. They share one head, which stands first.</summary>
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
