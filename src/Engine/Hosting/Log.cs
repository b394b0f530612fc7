using System.Collections.Concurrent;

namespace Quillfern.Engine.Hosting;

public enum LogLevel
{
    Debug,
    Info,
    Warning,
    Error,
}

public readonly record struct LogLine(LogLevel Level, string Text, Exception? Fault)
{
    /// <summary>Returns the text, followed by all details of the fault.</summary>
    public override string ToString() => Fault is null ? Text : Log.Conceal($"{Text} {Fault}");
}

/// <summary>The engine's log. Listeners write it to the console, to a file, or count errors in tests.</summary>
public static class Log
{
    private const string BLOT = "[secret]";
    private static readonly ConcurrentDictionary<string, bool> m_Secrets = [];

    /// <summary>Raised for each line, on the thread that writes it.</summary>
    public static readonly Event<LogLine> Written = new();

    /// <summary>Replaces this text by a placeholder in everything that is logged from now on, in every build.</summary>
    public static void KeepSecret(string secret)
    {
        if (secret.Length > 0) m_Secrets[secret] = true;
    }

    internal static string Conceal(string text)
    {
        foreach (var (secret, _) in m_Secrets) text = text.Replace(secret, BLOT, StringComparison.Ordinal);
        return text;
    }

    public static void Debug(string text) => Write(LogLevel.Debug, text);
    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text, Exception? fault = null) => Write(LogLevel.Error, text, fault);

    private static void Write(LogLevel level, string text, Exception? fault = null)
    {
        var line = new LogLine(level, Conceal(text), fault);
        foreach (var listener in Delegate.EnumerateInvocationList(Written.Handlers))
        {
            try
            {
                listener(line);
            }
            catch (Exception broken)
            {
                // A listener may fail because the disk is full, for instance. That must not end the game.
                Written.Remove(listener);
                Warning($"A listener of the log has failed and hears no more: {broken.Message}");
            }
        }
    }
}
