<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:template match="edition" mode="body">
    <xsl:call-template name="single-header"/>
    <h1><xsl:call-template name="title"/></h1>
    <h2>Bons de retrait</h2>
    <xsl:call-template name="tables">
      <xsl:with-param name="of" select="visitWorks"/>
    </xsl:call-template>
    <div class="closing">
      <div class="hold"/>
      <div class="side">
        <p>Le titulaire du bail ou son représentant : <xsl:call-template name="holder-name"/></p>
      </div>
      <xsl:call-template name="inspector"/>
      <div class="clear"/>
    </div>
  </xsl:template>
</xsl:stylesheet>
