namespace Quillfern.Engine.Sound.Synthesis;

/// <summary>Thrown if a recipe can't be read. The message says where and why.</summary>
public sealed class RecipeException(string file, int line, string problem) : Exception($"{file}, line {line}: {problem}")
{
    public string File => file;
    public int Line => line;
}
